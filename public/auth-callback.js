// Hands the identity server's answer to the app's own tab; only pages of this origin hear the channel.
const channel = new BroadcastChannel('groundtally-auth')
channel.postMessage(location.href)
history.replaceState(null, '', location.pathname)
setTimeout(() => window.close(), 0)
