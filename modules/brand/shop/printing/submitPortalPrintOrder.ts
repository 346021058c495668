import { type ExportChoice, exportDesign } from '~/modules/exchange/services/designs/exportDesign'
import { dataUrlOf } from '~/packages/core/files/dataUrlOf'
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

const asBase64 = async (file: Blob) => (await dataUrlOf(file)).split(',')[1] ?? ''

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
  const draw = async (choice: ExportChoice) => {
    const { files, missing } = await exportDesign({ name, pages, metadata }, choice)
    // Nobody prints a sheet without its pictures.
    if (!files[0] || missing > 0) throw new Error('The print file could not be drawn')
    return asBase64(files[0].file)
  }
  const file = await draw({ form: 'pdf', pages: chosen })
  const pictures: string[] = []
  // The front and the back, as sharp as they are printed. Drawn together they would be one packed file.
  for (const side of takesPictures ? chosen.slice(0, 2) : [])
    // oxlint-disable-next-line no-await-in-loop -- a page takes much memory while it is drawn
    pictures.push(await draw({ form: 'jpg', pages: [side], scale: 4 }))
  const place = new URLSearchParams({ link, ...(grant && { grant }) })
  const wish = {
    ...order,
    fill_values: withoutPictures(fillValues),
    pages: chosen,
    colors,
    file,
    pictures,
  }
  const answer = await callAsVisitor<{ order: { id: string; status: string } }>(
    `/functions/v1/submit-portal-print-order?${place.toString()}`,
    wish,
  )
  return answer.order
}
