import { directionOf } from './directionOf'

/** Their letters stand in no font of the page, and many machines have none that fits. */
const ownScripts = new Set(['bn', 'hi', 'th'])

/** Says in which language the page is read, and brings its letters. */
export function describePage(language: string): void {
  document.documentElement.lang = language
  document.documentElement.dir = directionOf(language)
  const fonts = '/fonts/scripts.css'
  if (!ownScripts.has(language) || document.head.querySelector(`[href="${fonts}"]`)) return
  document.head.append(Object.assign(document.createElement('link'), { rel: 'stylesheet', href: fonts }))
}
