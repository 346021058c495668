type PhoneWindow = Window & { Capacitor?: { getPlatform?: () => string } }

/** The system of the phone whose application shows the page: "android" or "ios", and "web" in browsers. */
export const phonePlatform = (): string => (window as PhoneWindow).Capacitor?.getPlatform?.() ?? 'web'
