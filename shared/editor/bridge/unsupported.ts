/** For whoever writes the application that calls. */
export function warnUnsupported(call: string, command: string, subCommand?: unknown): void {
  const more = typeof subCommand === 'string' ? `, '${subCommand}'` : ''
  console.warn(`[AppBridge] Unsupported: ${call}('${command}'${more})`)
}
