import { useMemo, useState } from 'react'
import { useSearchParams } from 'react-router'
import { effectiveQuestion } from './columns'
import type { Question } from './databases'
import type { Database, View } from './databasesData'

const isEqual = (a: unknown, b: unknown) => JSON.stringify(a) === JSON.stringify(b)

/** The view that the address names, with what somebody asks of it for the moment, and the row that stands open. */
export function useShownView({ views, properties }: Database) {
  const [params, setParams] = useSearchParams()
  const named = params.getAll('view')
  const view: View | undefined = views.find(({ id }) => named.includes(id)) ?? views[0]
  const [asked, setAsked] = useState<Record<string, Partial<Question> | undefined>>({})
  const change = view && asked[view.id]
  const question = useMemo(
    (): Question => ({
      filters: view?.filters ?? [],
      sorts: view?.sorts ?? [],
      group_by: view?.group_by ?? null,
      ...change,
    }),
    [view, change],
  )
  /** Only what has an effect asks the database anew. */
  const effective = useMemo(() => effectiveQuestion(question, properties), [question, properties])
  const own = new Set(views.map(({ id }) => id))
  return {
    view,
    question,
    effective,
    isChanged:
      view !== undefined &&
      !isEqual([view.filters, view.sorts, view.group_by], [question.filters, question.sorts, question.group_by]),
    ask: (next: Partial<Question>) =>
      view && setAsked((before) => ({ ...before, [view.id]: { ...before[view.id], ...next } })),
    forget: () => view && setAsked((before) => ({ ...before, [view.id]: undefined })),
    /** Beside the views that other databases of the page show. */
    show: (id: string) =>
      setParams(
        (before) => {
          const next = new URLSearchParams(before)
          next.delete('view')
          for (const other of [...named.filter((one) => !own.has(one)), id]) next.append('view', other)
          return next
        },
        { replace: true },
      ),
    openId: params.get('row') ?? undefined,
    addressOf(rowId: string) {
      const next = new URLSearchParams(params)
      next.set('row', rowId)
      return `?${next}`
    },
    open: (rowId: string | undefined) =>
      setParams(
        (before) => {
          const next = new URLSearchParams(before)
          if (rowId) next.set('row', rowId)
          else next.delete('row')
          return next
        },
        { replace: true },
      ),
  }
}
