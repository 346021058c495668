import ws from 'ws'

/** Node 20 has no socket of its own for the backend client. */
globalThis.WebSocket ??= ws
