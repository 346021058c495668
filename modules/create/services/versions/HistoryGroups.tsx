import type { ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useNow } from '~/shared/ui/useNow'
import { type Dated, groupHistoryEntries, groupNames } from './groupHistoryEntries'

type Props<Entry> = {
  entries: Entry[]
  className: string
  /** One entry as an item of a list. */
  children: (entry: Entry, index: number) => ReactNode
}

/** Earlier states below the time from which they are. */
export function HistoryGroups<Entry extends Dated>({ entries, className, children }: Props<Entry>) {
  const { t } = useTranslation('projects')
  const now = useNow()
  return groupHistoryEntries(entries, now).map(({ label, entries: found }) => {
    const name = t(groupNames[label].key, groupNames[label].english)
    return (
      <section key={label} aria-label={name}>
        <h3 className="px-2 pt-3 pb-1 text-xs font-medium text-muted-foreground">{name}</h3>
        <ol className={className}>{found.map(({ entry, index }) => children(entry, index))}</ol>
      </section>
    )
  })
}
