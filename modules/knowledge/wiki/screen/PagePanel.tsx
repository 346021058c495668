import { type RefObject, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Tabs } from '~/shared/ui/Tabs'
import type { OpenPage } from '~/modules/knowledge/wiki/page/openPage'
import type { Backlink } from '~/modules/knowledge/wiki/pagesData'
import { BacklinksPanel } from './BacklinksPanel'
import { HistoryPanel } from './HistoryPanel'
import { OutlinePanel } from './OutlinePanel'

type Tab = 'outline' | 'links' | 'history'

type Props = {
  page: OpenPage
  backlinks: Backlink[]
  isEditable: boolean
  /** In which the text scrolls. */
  scroller: RefObject<HTMLElement | null>
  /** After a heading was chosen. */
  onGo: () => void
}

/** What there is to know of a page beside its text. */
export function PagePanel({ page, backlinks, isEditable, scroller, onGo }: Props) {
  const { t } = useTranslation('kb')
  const [tab, setTab] = useState<Tab>('outline')
  return (
    <>
      <Tabs<Tab>
        isPageWide
        label={t('wiki.aboutPage', 'About this page')}
        value={tab}
        onChange={setTab}
        tabs={[
          { value: 'outline', label: t('wiki.outline', 'Outline') },
          { value: 'links', label: t('wiki.linkedFrom', 'Linked from'), count: backlinks.length || undefined },
          ...(isEditable ? [{ value: 'history' as const, label: t('wiki.history', 'History') }] : []),
        ]}
      />
      <div className="min-h-0 flex-1 overflow-y-auto">
        {tab === 'outline' && <OutlinePanel page={page} scroller={scroller} onGo={onGo} />}
        {tab === 'links' && backlinks.length === 0 && (
          <p className="p-4 text-sm text-muted-foreground">{t('wiki.noLinks', 'No other page mentions this one')}</p>
        )}
        {tab === 'links' && <BacklinksPanel backlinks={backlinks} />}
        {tab === 'history' && <HistoryPanel page={page} />}
      </div>
    </>
  )
}
