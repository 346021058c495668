import { useEffect } from 'react'
import { registerSaver } from '~/packages/core/boot/openWork'
import { useUnloadQuestion } from '~/shared/ui/useUnloadQuestion'
import type { FieldSaver } from './createFieldSaver'

/** Hands what is typed to a saver, and has it stored before the page is left. `onEnd` is called once all of it is. */
export function useFieldSaver<Fields extends object>(saver: FieldSaver<Fields>, fields: Fields, onEnd: () => void) {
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
  useEffect(() => () => void saver.end().then(onEnd), [saver, onEnd])
}
