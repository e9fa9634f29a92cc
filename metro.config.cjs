const { getDefaultConfig } = require('expo/metro-config')

const config = getDefaultConfig(__dirname)

// The browser's SQLite engine is a WebAssembly file.
config.resolver.assetExts.push('wasm')

// It needs shared memory, which browsers give to isolated pages only.
config.server.enhanceMiddleware = (middleware) => (request, response, next) => {
  response.setHeader('Cross-Origin-Embedder-Policy', 'credentialless')
  response.setHeader('Cross-Origin-Opener-Policy', 'same-origin')
  return middleware(request, response, next)
}

module.exports = config
