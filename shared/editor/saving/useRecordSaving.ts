import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'
import { translations } from '~/packages/core/translations'
import type { RecordEditor } from '~/shared/editor/recordEditor'
import { showToast } from '~/shared/ui/showToast'
import { forgetFormer, keepLastSave } from './lastSaves'
import { startAutosave } from './startAutosave'

type OpenRecord = RecordEditor & { id: string }

/** Saves while the editor is open and once more when it closes, for which `useSavedId` waits; then these lists are read again. */
export function useRecordSaving({ id, persistence, saveDocument }: OpenRecord, lists: string[]): void {
  const queryClient = useQueryClient()
  useEffect(() => {
    const stopAutosave = startAutosave(persistence, saveDocument)
    const forget = registerSaver(async () => {
      if ((await saveDocument('autosave')) === false) throw new Error('What is open could not be saved')
    })
    const ask = (event: BeforeUnloadEvent) => persistence.state.get().isDirty && event.preventDefault()
    window.addEventListener('beforeunload', ask)
    return () => {
      window.removeEventListener('beforeunload', ask)
      forget()
      stopAutosave()
      const saveLast = async () => {
        const result = await saveDocument('autosave')
        forgetFormer(queryClient, lists)
        if (result !== false) return
        // The editor is gone, and only here is what was written.
        const { t } = translations
        const again = { label: t('common:tryAgain', 'Try again'), onClick: () => keepLastSave(id, saveLast()) }
        showToast({ kind: 'error', isBackground: true, title: t('common:saving.failed', 'Save failed'), action: again })
      }
      keepLastSave(id, saveLast())
    }
  }, [id, persistence, saveDocument, queryClient, lists])
}
