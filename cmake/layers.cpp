// Links the lower layers without the game: fails to build when one of them reaches up into it.
int main() { return 0; }
