import { dataUrlOf } from '~/packages/core/files/dataUrlOf'

/** A drawn page as the file that goes along with a mail, in Base64: it is what stands on the screen. */
export async function paperFile(page: string, title: string): Promise<string> {
  const { paperAsPdf } = await import('~/modules/exchange/services/pdf/paperAsPdf')
  return (await dataUrlOf(await paperAsPdf(page, title))).split(',')[1] ?? ''
}
