import { useContext, useEffect, useState, type ReactNode } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FeatureParts } from '~/shared/nav/FeatureParts'
import { rememberRecord } from '~/packages/core/workspace/recentRecords'
import { Button } from '~/shared/ui/Button'
import type { MenuEntry } from '~/shared/ui/menuEntries'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { PageStart } from '~/shared/ui/pageStart'
import { Sheet } from '~/shared/ui/Sheet'
import { TitleLine } from '~/shared/ui/TitleLine'
import { useFocusOnArrival } from '~/shared/ui/useFocusOnArrival'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { usePageTitle } from '~/shared/ui/usePageTitle'
import type { RecordList } from './recordList'
import { RecordSteps } from './RecordSteps'
import { useRecordTabs } from './useRecordTabs'
import type { ReadPage } from './useSteps'

type Props = {
  /** As the search names it: "deal". Other features add to the places "deal tabs", "deal panel", "deal actions" and "deal figure". */
  kind: string
  id: string
  title: string
  /** The list that leads back, and to the next record. */
  list: RecordList
  readPage: ReadPage
  /** The face or the square before the title. */
  mark?: ReactNode
  /** The state that it is in, after the title. */
  badge?: ReactNode
  actions?: ReactNode
  menu?: MenuEntry[]
  /** How far the record has come. */
  progress?: ReactNode
  /** The number that matters and the properties. */
  details: ReactNode
  /** "Overview", where the first tab shows something else than what has happened. */
  firstTab?: string
  /** What has happened: the first tab. */
  children: ReactNode
}

/** The page of one record: its history in the middle, its properties at the side, and what other features know of it. */
export function RecordPage({
  kind,
  id,
  title,
  list,
  readPage,
  mark,
  badge,
  actions,
  menu,
  progress,
  details,
  firstTab,
  children,
}: Props) {
  const { t } = useTranslation('common')
  const workspaceId = useWorkspaceId()
  const hasSide = useMatchMedia('(min-width: 80rem)')
  const [isSheetOpen, setSheetOpen] = useState(false)
  const { bar, tab } = useRecordTabs(kind, id, firstTab)
  usePageTitle(title)
  useEffect(() => rememberRecord(workspaceId, { kind, id, name: title }), [workspaceId, kind, id, title])

  const side = (
    <>
      <div className="px-5 pt-4 pb-5">
        <FeatureParts place={`${kind} figure`} recordId={id} isQuiet />
        {details}
      </div>
      <FeatureParts place={`${kind} panel`} recordId={id} />
    </>
  )
  return (
    <div className="flex min-h-0 flex-1">
      <main
        {...useFocusOnArrival()}
        className="flex min-h-0 min-w-0 flex-1 flex-col bg-card outline-none short:overflow-y-auto [--ground:hsl(var(--card))]"
      >
        <header className="shrink-0 border-b px-4 pt-3 md:px-6">
          <div className="flex h-8 items-center gap-1.5 text-sm text-muted-foreground">
            {useContext(PageStart)}
            <RecordSteps list={list} id={id} readPage={readPage} />
          </div>
          <div className="mt-1 pb-4">
            <TitleLine
              isRecord
              start={mark}
              title={title}
              beside={badge}
              actions={
                <>
                  <FeatureParts
                    place={`${kind} actions`}
                    recordId={id}
                    isQuiet
                    waiting={<span className="h-8 w-32" />}
                  />
                  {actions}
                  <span className="flex gap-2 empty:hidden">
                    {!hasSide && <Button onClick={() => setSheetOpen(true)}>{t('details', 'Details')}</Button>}
                    {menu && <MoreMenu entries={menu} />}
                  </span>
                </>
              }
            />
          </div>
          {progress}
          {bar}
        </header>
        {/* A long history may hold nothing else that takes the focus, and is scrolled by keys all the same. */}
        <section {...{ tabIndex: 0 }} aria-label={title} className="ring-inset-focus scroll-region">
          {!hasSide && !tab && <div className="key-properties border-b px-4 py-3 md:hidden">{details}</div>}
          {tab ?? <div className="mx-auto max-w-read px-4 py-5 md:px-6">{children}</div>}
        </section>
      </main>
      {hasSide ? (
        <aside
          aria-label={t('details', 'Details')}
          className="flex w-panel shrink-0 flex-col overflow-y-auto border-s bg-background"
        >
          {side}
        </aside>
      ) : (
        <Sheet title={t('details', 'Details')} isOpen={isSheetOpen} onClose={() => setSheetOpen(false)}>
          {side}
        </Sheet>
      )}
    </div>
  )
}
