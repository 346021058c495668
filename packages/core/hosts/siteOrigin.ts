/** The website that somebody typed, as browsers name it: "shop.example/menu" is "https://shop.example". */
export function siteOrigin(typed: string): string | undefined {
  const text = typed.trim()
  const url = URL.parse(/^https?:\/\//i.test(text) ? text : `https://${text}`)
  const isHost = url && !url.username && /\.|^localhost$|^\[/.test(url.hostname)
  return isHost ? url.origin : undefined
}
