import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { countsQuery } from './hubData'
import { type SectionId, sections } from './sections'

type Props = {
  section: SectionId
  actions?: ReactNode
  /** Off while a kit is edited: its changes would be lost. */
  hasTabs?: boolean
  children: ReactNode
}

/** The head of the brand hub, with its sections and how much each of them holds. */
export function HubFrame({ section, actions, hasTabs = true, children }: Props) {
  const { t } = useTranslation('brand')
  const [, setParams] = useSearchParams()
  const { data: counts } = useQuery(countsQuery(useWorkspaceId()))
  const countOf = (classes: string[]) =>
    counts?.reduce((sum, { asset_class, total }) => sum + (classes.includes(asset_class) ? total : 0), 0)
  return (
    <Page title={t('nav:brandHub', 'Brand hub')} ground="sheet" scrolls={false} actions={actions}>
      {hasTabs && (
        <span data-tour="brand-sections" className="block shrink-0">
          <Tabs
            isPageWide
            label={t('nav:brandHub', 'Brand hub')}
            value={section}
            onChange={(next) => setParams(next === 'overview' ? {} : { section: next })}
            tabs={sections.map(({ id, label, classes }) => ({
              value: id,
              label: t(label.key, label.english),
              count: classes.length > 0 ? countOf(classes) : undefined,
            }))}
          />
        </span>
      )}
      {children}
    </Page>
  )
}
