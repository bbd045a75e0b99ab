// The start asks for this file by name. The texts arrive with the library.
export {};
