import { useMissingApprovals } from '~/modules/create/services/projects/useDesignGate'
import type { DesignForm } from '~/modules/exchange/services/designs/exportDesign'
import { exportFormatFor, formOf } from '~/modules/canvas/export/exportFormatFor'
import { openForms } from '~/modules/canvas/export/exportForms'
import { readExportSettings } from '~/shared/drawing/permissions/exportSettings'
import { useObservable } from '~/shared/editor/observable'
import { useCanvasEditor } from './CanvasEditorContext'
import { useOffered } from './HandingOut'

export type Export = {
  forms: DesignForm[]
  canPrint: boolean
  needsApproval: { download: boolean; print: boolean }
  /** With what the dialog begins here, whatever was chosen for other designs, and what stays so. */
  first: Partial<ExportWish>
  fixed: Partial<ExportWish>
}

export type ExportWish = { form: DesignForm; scale: number; isClear: boolean }

/** How the open design may leave as a file or on paper; nothing for whom it may not. */
export function useExport(): Export | undefined {
  const { design, designId, designPermissions } = useCanvasEditor()
  const offered = useOffered()
  const metadata = useObservable(design.metadata)
  const { exportRequiresApproval, printRequiresApproval } = designPermissions
  const isMissing = useMissingApprovals(designId, { download: exportRequiresApproval, print: printRequiresApproval })
  const rules = readExportSettings(design.projectType === 'template' ? {} : metadata)
  const forms = offered.files ? openForms(rules.formats) : []
  const { source_file: source } = metadata
  const cameAs = source && exportFormatFor(source.type, source.kind)
  const form = rules.suggested.length > 0 ? openForms(rules.suggested)[0] : cameAs && formOf[cameAs]
  if (forms.length === 0 && !offered.paper) return undefined
  return {
    forms,
    canPrint: offered.paper,
    first: { ...rules.first, ...(form && { form }) },
    fixed: rules.fixed,
    needsApproval: { download: forms.length > 0 && isMissing('download'), print: offered.paper && isMissing('print') },
  }
}
