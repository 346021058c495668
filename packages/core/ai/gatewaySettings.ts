const settings = import.meta.env

/** Where AI requests go straight to. Without an address they pass through the backend. */
export const gatewayAddress = String(settings.VITE_AI_GATEWAY_URL || '').replace(/\/$/, '')
/** Where live transcription connects. */
export const asyncGatewayAddress = String(settings.VITE_AI_ASYNC_GATEWAY_URL || '').replace(/\/$/, '')
