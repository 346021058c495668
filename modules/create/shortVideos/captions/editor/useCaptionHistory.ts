import { useState } from 'react'
import type { CaptionData } from '~/modules/create/shortVideos/captions/captionData'

const mostSteps = 100

type History = { data: CaptionData; before: CaptionData[]; after: CaptionData[]; joins?: string }

/** The captions while they are edited, with what they were before. Changes that name the same `joins` are one step. */
export function useCaptionHistory(opened: CaptionData) {
  const [{ data, before, after }, setHistory] = useState<History>({ data: opened, before: [], after: [] })
  return {
    data,
    change(edit: (data: CaptionData) => CaptionData, joins?: string) {
      setHistory((history) => {
        const next = edit(history.data)
        if (next === history.data) return history
        const isJoined = joins !== undefined && history.joins === joins
        const steps = isJoined ? history.before : [...history.before, history.data].slice(-mostSteps)
        return { data: next, before: steps, after: [], joins }
      })
    },
    /** What nobody takes back, such as the first words. */
    begin: (next: CaptionData) => setHistory({ data: next, before: [], after: [] }),
    undo:
      before.length === 0
        ? undefined
        : () =>
            setHistory((history) => {
              const last = history.before.at(-1)
              if (!last) return history
              return { data: last, before: history.before.slice(0, -1), after: [history.data, ...history.after] }
            }),
    redo:
      after.length === 0
        ? undefined
        : () =>
            setHistory((history) => {
              const [first, ...others] = history.after
              return first ? { data: first, before: [...history.before, history.data], after: others } : history
            }),
  }
}
export type CaptionEditing = ReturnType<typeof useCaptionHistory>
