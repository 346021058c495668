import { useQueryClient } from '@tanstack/react-query'
import { useEffect } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'
import { forgetFormer, keepLastSave } from '~/shared/editor/saving/lastSaves'
import { useUnloadQuestion } from '~/shared/ui/useUnloadQuestion'
import type { FieldSaver } from './createFieldSaver'

/**
 * Hands what is typed to a saver, and has it stored before the page is left, for which `useSavedId` waits. Then these lists are
 * read again.
 */
export function useFieldSaver<Fields extends object>(
  id: string,
  saver: FieldSaver<Fields>,
  fields: Fields,
  lists: string[],
) {
  const queryClient = useQueryClient()
  useEffect(() => saver.want(fields), [saver, fields])
  useEffect(() => registerSaver(saver.save), [saver])
  // Within a second of the last letter it may not have been sent.
  useUnloadQuestion(true, () => {
    if (saver.hasChanged()) void saver.save().catch(() => undefined)
    return saver.hasChanged()
  })
  useEffect(() => {
    const leave = () => void (document.hidden && saver.save().catch(() => undefined))
    document.addEventListener('visibilitychange', leave)
    return () => document.removeEventListener('visibilitychange', leave)
  }, [saver])
  useEffect(
    () => () => {
      keepLastSave(
        id,
        saver.end().then(() => forgetFormer(queryClient, lists)),
      )
    },
    [id, saver, queryClient, lists],
  )
}
