// The engine's module asks for its own address as soon as it loads. Import this one before it.
Object.assign(globalThis, { __ExpoImportMetaRegistry: { url: self.location.href } });
