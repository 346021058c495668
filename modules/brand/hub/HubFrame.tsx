import { useQuery } from '@tanstack/react-query'
import type { ReactNode } from 'react'
import { useSearchParams } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { brandColorsOf } from '~/packages/core/brand/brandKitEdits'
import { brandPalettesQuery } from '~/shared/brand/brandColors'
import { brandKitsQuery } from '~/shared/brand/brandKitsData'
import { Page } from '~/shared/ui/Page'
import { Tabs } from '~/shared/ui/Tabs'
import { countsQuery, hubFoldersQuery } from './hubData'
import { fileClasses } from '~/modules/brand/services/fileClasses'
import { type SectionId, sections } from './sections'
import { foldersFor, usePreviewedGroups } from './usePreviewedGroups'
import { BrandChangeQuestion } from './uses/BrandChangeSheet'
import { ChangeReport } from './uses/ChangeReport'
import { useStrayDrop } from './useStrayDrop'

type Props = {
  section: SectionId
  actions?: ReactNode
  children: ReactNode
}

/** The head of the brand hub, with its sections and how much each of them holds. */
export function HubFrame({ section, actions, children }: Props) {
  const { t } = useTranslation('brand')
  const [, setParams] = useSearchParams()
  useStrayDrop(sections.some(({ id, classes }) => id === section && classes.some((one) => one in fileClasses)))
  const workspaceId = useWorkspaceId()
  const { data: counts } = useQuery(countsQuery(workspaceId))
  const groups = usePreviewedGroups()
  const { data: folders = [] } = useQuery({ ...hubFoldersQuery(workspaceId), enabled: groups !== undefined })
  const seen = groups && new Set(foldersFor(folders, groups).map(({ id }) => id))
  const { data: kits = [] } = useQuery(brandKitsQuery(workspaceId))
  const { data: palettes = [] } = useQuery(brandPalettesQuery(workspaceId))
  /** Those of kits and palettes, each once. */
  const countColors = () => {
    const ofKits = kits.flatMap(({ colors }) => brandColorsOf(colors).map(({ hex }) => hex.toLowerCase()))
    return new Set([...ofKits, ...palettes.flatMap(({ colors }) => colors.map(({ value }) => value))]).size
  }
  const countOf = (classes: string[]) =>
    counts
      ?.filter((row) => classes.includes(row.asset_class) && (!seen || !row.folder_id || seen.has(row.folder_id)))
      .reduce((sum, { total }) => sum + total, 0)
  return (
    <Page title={t('nav:brandHub', 'Brand hub')} ground="sheet" scrolls={false} actions={actions}>
      <span data-tour="brand-sections" className="block shrink-0">
        <Tabs
          isPageWide
          label={t('nav:brandHub', 'Brand hub')}
          value={section}
          onChange={(next) =>
            setParams((params) => {
              // Whoever fetches a font for a kit comes back to that kit.
              const kit = params.get('kit')
              const shown = new URLSearchParams(kit ? { kit } : undefined)
              if (next !== 'overview') shown.set('section', next)
              return shown
            })
          }
          tabs={sections.map(({ id, label, classes }) => ({
            value: id,
            label: t(label.key, label.english),
            count: id === 'colors' ? countColors() : classes.length > 0 ? countOf(classes) : undefined,
          }))}
        />
      </span>
      {children}
      <BrandChangeQuestion />
      <ChangeReport />
    </Page>
  )
}
