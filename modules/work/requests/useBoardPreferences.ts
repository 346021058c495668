import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { localText, readJson } from '~/packages/db/textStore'
import { readRequestBoardPreferences, requestStatuses, type RequestBoardPreferences } from './requests'

export type BoardColumnLook = {
  id: string
  name: string
  /** Its own name as it stands in the field, maybe empty for now. */
  title: string
  usualName: string
  color: string
  isShown: boolean
}

/** The columns of the board as the person wants them in this browser. */
export function useBoardPreferences() {
  const { t } = useTranslation('work')
  const key = `zorvex:view:${useUserId()}:request-board`
  const [preferences, setPreferences] = useState(() => readRequestBoardPreferences(readJson(localText.get(key))))
  const change = (values: Partial<RequestBoardPreferences>) => {
    const next = { ...preferences, ...values }
    setPreferences(next)
    localText.set(key, JSON.stringify(next))
  }
  const { statsMode, visibleColumns, columnOrder, columnOverrides } = preferences
  const columns = columnOrder.flatMap((id): BoardColumnLook[] => {
    const status = requestStatuses.find((one) => one.id === id)
    if (!status) return []
    const usualName = t(status.label.key, status.label.english)
    const { title = usualName, color } = columnOverrides[id] ?? {}
    return [
      {
        id,
        name: title.trim() || usualName,
        title,
        usualName,
        color: color ?? status.color,
        isShown: visibleColumns.includes(id),
      },
    ]
  })
  return {
    columns,
    statsMode,
    setStatsMode: (next: RequestBoardPreferences['statsMode']) => change({ statsMode: next }),
    show: (id: string, isShown: boolean) =>
      change({ visibleColumns: isShown ? [...visibleColumns, id] : visibleColumns.filter((one) => one !== id) }),
    move: (id: string, step: 1 | -1) => {
      const at = columnOrder.indexOf(id)
      const others = columnOrder.filter((one) => one !== id)
      change({ columnOrder: others.toSpliced(Math.max(0, at + step), 0, id) })
    },
    override: (id: string, values: { title?: string; color?: string }) =>
      change({ columnOverrides: { ...columnOverrides, [id]: { ...columnOverrides[id], ...values } } }),
  }
}
