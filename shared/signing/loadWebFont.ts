/** The application's own typefaces, or a web font service that speaks the same form. */
const address = String(import.meta.env?.VITE_FONT_ADDRESS || '/fonts/documents.css')

const systemFonts = new Set(
  'arial,helvetica,helvetica neue,times,times new roman,courier,courier new,georgia,verdana,tahoma,trebuchet ms,system-ui,serif,sans-serif,monospace,cursive'.split(
    ',',
  ),
)
const handled = new Map<string, Promise<void>>()

/** Has a typeface fetched, once for the life of the page. Those of every device are there already. */
export function loadWebFont(family: string, weights: number[] = [400, 700]): Promise<void> {
  const name = family.split(',')[0]!.replaceAll(/["']/g, '').trim()
  if (typeof document === 'undefined' || !name) return Promise.resolve()
  const key = `${name}::${weights.join(',')}`
  const loading = handled.get(key) ?? addSheet(name, weights, `google-font-${key.replaceAll(/[^a-z0-9]/gi, '-')}`)
  handled.set(key, loading)
  return loading
}

async function addSheet(name: string, weights: number[], id: string): Promise<void> {
  if (systemFonts.has(name.toLowerCase()) || document.getElementById(id)) return
  const wanted = [...new Set(weights)].toSorted((one, other) => one - other).join(';')
  const sheet = document.createElement('link')
  sheet.id = id
  sheet.rel = 'stylesheet'
  sheet.href = `${address}?family=${name.replaceAll(/\s+/g, '+')}:wght@${wanted}&display=swap`
  // Without the sheet the text stands there in another typeface.
  const settled = new Promise<void>((resolve) => {
    sheet.onload = sheet.onerror = () => resolve()
  })
  document.head.append(sheet)
  await settled
}
