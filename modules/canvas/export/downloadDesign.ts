/*
 * Turns a stored design, found by its id, into files. `exportStored` loads it, works out which
 * formats its template leaves open, lets the caller choose among them and only then renews the
 * media and exports. `downloadDesign` supplies the choice for downloads, alone or packed with
 * others.
 */
import { loadWhole } from '~/modules/canvas/entry/importing/waitingFile'
import {
  type DesignForm,
  type ExportChoice,
  type Exported,
  exportDesign,
  type Exporting,
} from '~/modules/exchange/services/designs/exportDesign'
import { tellLeftOut } from '~/modules/exchange/services/designs/tellLeftOut'
import { withFreshMedia } from '~/shared/drawing/media/withMediaAddresses'
import { translations } from '~/packages/core/translations'
import { refusal } from '~/packages/db/backendError'
import { readExportSettings } from '~/shared/drawing/permissions/exportSettings'
import { contentOf, metadataOf } from '~/shared/drawing/stored/design'
import type { Packing, ProjectFile, StoredProject } from '~/shared/nav/feature'
import { formLabels, openForms } from './exportForms'

/**
 * Returns `never`, so it can stand as the last operand of `??` in `downloadDesign` without
 * widening the type of the form.
 */
function refuse(open: DesignForm[]): never {
  const formats = new Intl.ListFormat(translations.language, { type: 'disjunction' }).format(
    open.map((form) => formLabels[form]),
  )
  const message = translations.t('projects:export.onlyAs', 'Its template allows only {{formats}}', {
    formats,
  })
  throw refusal(message)
}

/** A design as it is stored now, as files; undefined where it is no longer there. `choose` knows what its template leaves open. */
export async function exportStored(
  id: string,
  choose: (open: DesignForm[]) => ExportChoice,
  exporting?: Exporting,
): Promise<Exported | undefined> {
  const stored = await loadWhole(id)
  if (!stored) return undefined
  const metadata = metadataOf(contentOf(stored.design))
  const isTemplate = stored.design.book_type === 'template'
  // A template is not held to its own settings: `undefined` opens every format. A refusal thrown
  // by `choose` ends the work here, before media are renewed.
  const choice = choose(openForms(isTemplate ? undefined : readExportSettings(metadata).formats))
  const pages = await withFreshMedia(stored.pages, id)
  return exportDesign({ name: stored.design.name, pages, metadata }, choice, exporting)
}

/** A design as files; none where it is no longer there. */
export async function downloadDesign(
  { id }: Pick<StoredProject, 'id'>,
  form: string,
  packing?: Packing,
): Promise<ProjectFile[]> {
  const choose = (open: DesignForm[]) => {
    // Any form but `pdf` means pictures, JPG before PNG. With PDF and PNG open, `pictures` gives
    // PNG. With only PDF open it finds nothing: a packed design then leaves as PDF, a single one
    // is refused.
    const found = form === 'pdf' ? 'pdf' : (['jpg', 'png'] as const).find((one) => open.includes(one))
    // Nobody has chosen the form of what is packed with others.
    const other = packing && open[0]
    return { form: found && open.includes(found) ? found : (other ?? refuse(open)) }
  }
  const exported = await exportStored(id, choose, { signal: packing?.signal, onPage: packing?.goesOn })
  tellLeftOut(exported?.missing)
  return exported?.files ?? []
}
