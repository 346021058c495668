import { useState, useSyncExternalStore } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useEditorAdapter } from './editorAdapter'
import { Switch } from '~/shared/ui/Switch'

/** Whether what is picked takes the place of the chosen picture or film. The choice shows only while there is one. */
export function useReplacing(kind: 'image' | 'video') {
  const { t } = useTranslation('editor')
  const adapter = useEditorAdapter()
  const [isWanted, setWanted] = useState(false)
  const read = () => (kind === 'image' ? adapter.getSelectedImageElement() : adapter.getSelectedVideoElement())?.id
  const target = useSyncExternalStore(adapter.onSelectionChange, read)
  const choice = target !== undefined && (
    <div className="shrink-0 px-4 pb-3">
      <Switch
        label={
          kind === 'image'
            ? t('placing.replaceImage', 'Replace the selected picture')
            : t('placing.replaceVideo', 'Replace the selected film')
        }
        value={isWanted}
        onChange={setWanted}
      />
    </div>
  )
  return { target: isWanted ? target : undefined, choice }
}
