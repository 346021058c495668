import { projectKindNames, projectKinds } from '~/shared/editor/projects/projectKinds'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { Tab } from '~/shared/ui/tabParts'
import { Tabs } from '~/shared/ui/Tabs'
import type { ProjectCounts } from './projects'

type Props = { kind: string; counts: ProjectCounts | undefined; onChange: (kind: string) => void }

/** The kinds that this workspace has, with their numbers, and the views in which something lies. */
export function KindTabs({ kind, counts, onChange }: Props) {
  const { t } = useTranslation('projects')
  const kinds = projectKindNames.map((value): Tab<string> => {
    const { many } = projectKinds[value]
    return { value, label: t(many.key, many.english), count: counts?.[value] }
  })
  const views: Tab<string>[] = [
    { value: 'unused', label: t('unused', 'Unused'), count: counts?.unused },
    { value: 'archived', label: t('common:status.archived', 'Archived'), count: counts?.archived },
    { value: 'bin', label: t('bin', 'Trash'), count: counts?.bin },
  ]
  const isShown = ({ value, count }: Tab<string>) => (count ?? 0) > 0 || value === kind
  return (
    <Tabs
      isPageWide
      label={t('kind', 'Kind')}
      value={kind}
      onChange={onChange}
      tabs={[{ value: 'all', label: t('all', 'All'), count: counts?.all }, ...[...kinds, ...views].filter(isShown)]}
    />
  )
}
