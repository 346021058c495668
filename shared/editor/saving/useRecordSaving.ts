import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'
import type { RecordEditor } from '~/shared/editor/recordEditor'
import { forgetFormer, keepLastSave } from './lastSaves'
import { startAutosave } from './startAutosave'

type OpenRecord = RecordEditor & { id: string }

/** Saves while the editor is open and once more when it closes, for which `useSettled` waits; then these lists are read again. */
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
      const lastSave = saveDocument('autosave')
      keepLastSave(
        id,
        lastSave.then(() => forgetFormer(queryClient, lists)),
      )
    }
  }, [id, persistence, saveDocument, queryClient, lists])
}
