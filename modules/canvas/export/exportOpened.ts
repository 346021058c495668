import { type ExportChoice, exportDesign, type Exporting } from '~/modules/exchange/services/designs/exportDesign'
import { tellLeftOut } from '~/modules/exchange/services/designs/tellLeftOut'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import type { DesignPage } from '~/shared/drawing/page/designPage'
import type { DesignMetadata } from '~/shared/drawing/stored/design'
import { handOnFiles } from '~/shared/files/handOnFiles'
import { printPdf } from './printDesign'

type Opened = { id: string; name: string; pages: DesignPage[]; metadata: DesignMetadata }

async function exported({ id, pages, ...design }: Opened, choice: ExportChoice, exporting: Exporting) {
  const found = await exportDesign({ ...design, pages: await withFreshMedia(pages, id) }, choice, exporting)
  exporting.signal?.throwIfAborted()
  tellLeftOut(found.missing)
  return found.files
}

/** The design as it stands in the editor: saved on the device, on a phone handed on from there. */
export async function exportOpened(opened: Opened, choice: ExportChoice, exporting: Exporting): Promise<void> {
  await handOnFiles(await exported(opened, choice, exporting))
}

/** Prints it, each page on a sheet of its size. */
export async function printOpened(opened: Opened, pages: number[], exporting: Exporting): Promise<void> {
  await printPdf(await exported(opened, { form: 'pdf', pages }, exporting))
}
