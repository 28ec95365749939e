// The library calls Node 20 unsupported when it loads; everything used here runs on it.
const { warn } = console
console.warn = (text: unknown, ...more) => String(text).includes('Unsupported runtime') || warn(text, ...more)
const { Provider } = await import('oidc-provider')
console.warn = warn

export { Provider }
