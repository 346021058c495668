/** Where the backend answers: a build setting, else the address that served the page. Pages that the build writes ask nothing. */
export const backendAddress: string = import.meta.env.VITE_BACKEND_URL || globalThis.location?.origin
/** The public key. It gives no right that a request without a key lacks. */
export const backendKey: string = import.meta.env.VITE_BACKEND_KEY || 'sb_publishable_local'
export const functionsAddress = `${backendAddress}/functions/v1`
/** The domain under which every workspace has its own host; empty where all share one. */
export const platformDomain: string = import.meta.env.VITE_PLATFORM_DOMAIN || ''
/** This application at the identity service. */
export const identityAppId: string = import.meta.env.VITE_IDENTITY_APP_ID || 'zorvex'
export const googleClientId: string = import.meta.env.VITE_GOOGLE_CLIENT_ID || ''
