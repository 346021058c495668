/** An address as it was typed, if it is one of the web: one that runs a script or opens a program is none. */
export function safeWebAddress(typed: string | null | undefined): string | undefined {
  const text = typed?.trim() ?? ''
  const parsed = URL.parse(/^[\w-]+(\.[\w-]+)+([/?#]|$)/.test(text) ? `https://${text}` : text)
  return parsed && /^https?:$/.test(parsed.protocol) ? parsed.href : undefined
}
