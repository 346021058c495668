import { exportDesign } from '~/modules/exchange/services/designs/exportDesign'
import { callAsVisitor } from '~/packages/core/identity/callAsVisitor'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import type { usePrintForm } from './usePrintForm'

type PrintOrder = {
  id: string
  /** Whether the printer wants pictures beside the PDF. */
  takesPictures?: boolean
  name: string
  print: Pick<ReturnType<typeof usePrintForm>, 'pages' | 'metadata' | 'chosen' | 'fillValues' | 'colors'>
}

async function asBase64(file: Blob): Promise<string> {
  const reader = new FileReader()
  const read = new Promise<string>((resolve, reject) => {
    reader.onload = () => resolve(typeof reader.result === 'string' ? reader.result : '')
    reader.onerror = () => reject(reader.error ?? new Error('The file could not be read'))
  })
  reader.readAsDataURL(file)
  return (await read).split(',')[1] ?? ''
}

/** What somebody typed, without the addresses of pictures that only their browser knows. */
const withoutPictures = (values: PrintOrder['print']['fillValues']): PrintOrder['print']['fillValues'] =>
  JSON.parse(JSON.stringify(values), (_, value: unknown) =>
    typeof value === 'string' && value.startsWith('blob:') ? '' : value,
  )

/** Draws the print file as the preview shows it, and orders it. */
export async function submitPortalPrintOrder(
  { link, grant }: LinkAccess,
  { print, name, takesPictures, ...order }: PrintOrder,
) {
  const { pages, metadata, chosen, fillValues, colors } = print
  const { files } = await exportDesign({ name, pages, metadata }, { form: 'pdf', pages: chosen })
  const file = files[0]?.file
  if (!file) throw new Error('The print file could not be drawn')
  // The front and the back, as sharp as they are printed.
  const drawn = takesPictures
    ? await exportDesign({ name, pages, metadata }, { form: 'jpg', pages: chosen.slice(0, 2), scale: 4 })
    : undefined
  const pictures = await Promise.all((drawn?.files ?? []).map((one) => asBase64(one.file)))
  const place = new URLSearchParams({ link, ...(grant && { grant }) })
  const wish = {
    ...order,
    fill_values: withoutPictures(fillValues),
    pages: chosen,
    colors,
    file: await asBase64(file),
    pictures,
  }
  const answer = await callAsVisitor<{ order: { id: string; status: string } }>(
    `/functions/v1/submit-portal-print-order?${place.toString()}`,
    wish,
  )
  return answer.order
}
