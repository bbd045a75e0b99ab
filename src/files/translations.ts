// Installed apps ask for this file by name. The build puts the deferred scripts into it.
export {};
