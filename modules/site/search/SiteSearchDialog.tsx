/*
 * Finds pages of the website by what is typed, and opens the one that is chosen.
 * buildSiteSearchIndex gives the entries, searchOptions narrows them group by group, and
 * CommandPalette shows what is left. Entries carry addresses without a language, which is added
 * only when one is chosen.
 */
import { ArrowLeftRight, Box, FileText, Layers, type LucideIcon } from 'lucide-react'
import { useEffect, useMemo, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { loadRecordTexts } from '~/modules/site/services/loadSiteBundle'
import { useLocalizedPath, useSitePlace } from '~/modules/site/services/SitePlace'
import { CommandPalette } from '~/shared/ui/CommandPalette'
import { searchOptions } from '~/shared/ui/optionSearch'
import { buildSiteSearchIndex, type SiteSearchEntry } from './searchIndex'

const icons: Record<SiteSearchEntry['group'], LucideIcon> = {
  Products: Box,
  Pages: FileText,
  Categories: Layers,
  Competitors: ArrowLeftRight,
}

type Props = { open: boolean; onOpenChange: (open: boolean) => void }

/** Any page of the website by a part of its name. */
export function SiteSearchDialog({ open, onOpenChange }: Props) {
  const { t } = useTranslation('site')
  const { language, navigate } = useSitePlace()
  const localizedPath = useLocalizedPath()
  const [query, setQuery] = useState('')
  // Built anew only when t changes, so that typing merely filters what is there.
  const index = useMemo(() => buildSiteSearchIndex(t), [t])
  // Until they are here, or without them, the pages have their English names.
  useEffect(() => void loadRecordTexts(language).catch(() => undefined), [language])
  // Stands after the hooks, because React needs the same hooks in each render, whether the dialog
  // is open or not.
  if (!open) return null
  // A Set keeps the order in which values first appear, so the groups stay in the order of the
  // index.
  const groups = [...new Set(index.map(({ group }) => group))].map((group) => ({
    heading: t(`search.groups.${group}`, group),
    items: searchOptions(
      index.filter((entry) => entry.group === group).map(({ label, keywords, href }) => ({ label, keywords, href })),
      query,
    ).map(({ label, href }) => ({
      id: href,
      label,
      icon: icons[group],
      onSelect() {
        onOpenChange(false)
        navigate(localizedPath(href))
      },
    })),
  }))
  return (
    <CommandPalette
      label={t('search.placeholder', 'Search pages, competitors, categories…')}
      nothing={t('search.noResults', 'No results found.')}
      query={query}
      onQueryChange={setQuery}
      groups={groups}
      onClose={() => onOpenChange(false)}
    />
  )
}
