/** Two fingers zoom what is drawn in an editor, and never the application around it. */
export function lockViewportZoom(): void {
  const viewport = document.querySelector<HTMLMetaElement>('meta[name="viewport"]')
  if (!viewport) return
  const settings = viewport.content
    .split(',')
    .map((setting) => setting.trim())
    .filter(Boolean)
  const has = (name: string) => settings.some((setting) => setting.toLowerCase().startsWith(`${name}=`))
  if (!has('maximum-scale')) settings.push('maximum-scale=1.0')
  if (!has('user-scalable')) settings.push('user-scalable=no')
  viewport.content = settings.join(', ')
}
