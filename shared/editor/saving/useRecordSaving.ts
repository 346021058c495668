import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'
import type { RecordEditor } from '~/shared/editor/recordEditor'
import { startAutosave } from './startAutosave'

/**
 * Saves while the editor is open and once more when it closes; then these lists are read again. What nobody looks at is
 * forgotten: whoever opened the record again would begin from its former content, and write that over the newer one.
 */
export function useRecordSaving({ persistence, saveDocument }: RecordEditor, lists: string[][]): void {
  const queryClient = useQueryClient()
  const keys = JSON.stringify(lists)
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
      void saveDocument('autosave').then(() => {
        for (const queryKey of JSON.parse(keys) as string[][]) {
          queryClient.removeQueries({ queryKey, type: 'inactive' })
          void queryClient.invalidateQueries({ queryKey })
        }
      })
    }
  }, [persistence, saveDocument, queryClient, keys])
}
