import { useEffect, useEffectEvent } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import { showToast } from '~/shared/ui/showToast'

/** Files that are dropped where none are taken: the browser would leave the page for them. */
export function useStrayDrop(takesFiles: boolean): void {
  const { t } = useTranslation('brand')
  const canEdit = useModuleAccess().canAccess('assets', 'contribute')
  const explain = useEffectEvent((event: DragEvent) => {
    if (event.defaultPrevented || !event.dataTransfer?.types.includes('Files')) return
    event.preventDefault()
    if (event.type !== 'drop' || takesFiles || !canEdit) return
    const title = t(
      'brandHub.dropNotSupported',
      'Drag and drop is not available for this asset type. Use the Add button instead.',
    )
    showToast({ kind: 'info', title })
  })
  useEffect(() => {
    const listener = (event: DragEvent) => explain(event)
    window.addEventListener('dragover', listener)
    window.addEventListener('drop', listener)
    return () => {
      window.removeEventListener('dragover', listener)
      window.removeEventListener('drop', listener)
    }
  }, [])
}
