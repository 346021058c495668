import { loadDesign } from '~/modules/create/services/store/useCanvasDesign'
import {
  type ExportChoice,
  type Exported,
  exportDesign,
  type Exporting,
} from '~/modules/exchange/services/designs/exportDesign'
import { tellLeftOut } from '~/modules/exchange/services/designs/tellLeftOut'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import type { ProjectFile, StoredProject } from '~/shared/nav/feature'

/** A design as it is stored now, as files; undefined where it is no longer there. */
export async function exportStored(
  id: string,
  choice: ExportChoice,
  exporting?: Exporting,
): Promise<Exported | undefined> {
  const stored = await loadDesign(id)
  if (!stored) return undefined
  const pages = await withFreshMedia(stored.pages, id)
  return exportDesign({ name: stored.design.name, pages }, choice, exporting)
}

/** A design as files; none where it is no longer there. */
export async function downloadDesign({ id }: Pick<StoredProject, 'id'>, form: string): Promise<ProjectFile[]> {
  const exported = await exportStored(id, { form: form === 'pdf' ? 'pdf' : 'jpg' })
  tellLeftOut(exported?.missing)
  return exported?.files ?? []
}
