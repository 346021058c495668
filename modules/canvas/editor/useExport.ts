import { useMissingApprovals } from '~/modules/create/services/projects/useDesignGate'
import type { DesignForm } from '~/modules/exchange/services/designs/exportDesign'
import { openForms } from '~/modules/canvas/export/exportForms'
import { useObservable } from '~/shared/editor/observable'
import { useCanvasEditor } from './CanvasEditorContext'
import { useOffered } from './HandingOut'

export type Export = {
  forms: DesignForm[]
  canPrint: boolean
  needsApproval: { download: boolean; print: boolean }
}

/** How the open design may leave as a file or on paper; nothing for whom it may not. */
export function useExport(): Export | undefined {
  const { design, designId, designPermissions } = useCanvasEditor()
  const offered = useOffered()
  const { template_export_settings } = useObservable(design.metadata)
  const { exportRequiresApproval, printRequiresApproval } = designPermissions
  const isMissing = useMissingApprovals(designId, { download: exportRequiresApproval, print: printRequiresApproval })
  const allowed = design.projectType === 'template' ? undefined : template_export_settings?.allowedFormats
  const forms = offered.files ? openForms(allowed) : []
  if (forms.length === 0 && !offered.paper) return undefined
  return {
    forms,
    canPrint: offered.paper,
    needsApproval: { download: forms.length > 0 && isMissing('download'), print: offered.paper && isMissing('print') },
  }
}
