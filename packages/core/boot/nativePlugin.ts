type PluginWindow = Window & {
  Capacitor?: { Plugins?: Record<string, unknown>; registerPlugin?: (name: string) => unknown }
}

/** A part of the phone that its application lends to the page; undefined in a browser. */
export function nativePlugin<Plugin>(name: string): Plugin | undefined {
  const { Capacitor } = window as PluginWindow
  return (Capacitor?.Plugins?.[name] ?? Capacitor?.registerPlugin?.(name)) as Plugin | undefined
}
