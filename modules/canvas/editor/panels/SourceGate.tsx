import { Lock } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import type { AssetSource } from '~/shared/drawing/permissions/designPermissions'
import { designRules } from '~/shared/drawing/permissions/permissionCatalogue'
import { useObservable } from '~/shared/editor/observable'
import { EmptyState } from '~/shared/ui/EmptyState'

/** Offers pictures from somewhere only where the template of the design lets them come from there. */
export function SourceGate({ source, children }: { source: AssetSource; children: ReactNode }) {
  const { t } = useTranslation('editor')
  const { canUse } = useObservable(useCanvasEditor().design.permissions)
  if (canUse(source)) return children
  const { label } = designRules[`asset_${source}`]
  return (
    <EmptyState
      size="panel"
      icon={Lock}
      title={t(label.key, label.english)}
      text={t('restricted.byTemplate', 'This design’s template does not allow it.')}
    />
  )
}
