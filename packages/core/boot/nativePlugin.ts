type PluginWindow = Window & {
  Capacitor?: { Plugins?: Record<string, unknown>; registerPlugin?: (name: string) => unknown }
}

/** A part of the phone that its application lends to the page; undefined in a browser. */
export function nativePlugin<Plugin>(name: string): Plugin | undefined {
  const { Capacitor } = window as PluginWindow
  return (Capacitor?.Plugins?.[name] ?? Capacitor?.registerPlugin?.(name)) as Plugin | undefined
}

type Listening = {
  addListener: (event: string, listener: (news: never) => void) => Promise<{ remove: () => Promise<void> } | undefined>
}

/** Hears what a part of the phone tells, until the function that this gives back is called. Without that part nothing is heard. */
export function listenToPhone<News>(name: string, event: string, listener: (news: News) => void): () => void {
  const listening = nativePlugin<Listening>(name)
    ?.addListener(event, listener)
    .catch((error: unknown) => {
      console.warn(`[native] ${name} tells nothing of ${event}:`, error)
      return undefined
    })
  return () => void listening?.then((one) => one?.remove())
}
