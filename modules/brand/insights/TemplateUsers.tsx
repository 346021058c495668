import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Person } from '~/shared/people/Person'
import { Moment } from '~/shared/ui/Moment'
import { TextLink } from '~/shared/ui/TextLink'
import { QueryView } from '~/shared/ui/QueryView'
import { Sheet } from '~/shared/ui/Sheet'
import type { TemplateUse } from './insights'
import { latestActsQuery, peopleUseQuery } from './insightsData'
import { useUseLinks } from './useUseLinks'

const acts: Partial<Record<string, Text>> = {
  project_created_from_template: text('insights:act.begun', 'Began a project'),
  template_used: text('insights:act.used', 'Added its pages'),
  template_created: text('insights:act.created', 'Made it'),
  template_edited: text('insights:act.edited', 'Changed it'),
  template_duplicated: text('insights:act.duplicated', 'Copied it'),
  template_downloaded: text('insights:act.downloaded', 'Downloaded a project'),
  template_printed: text('insights:act.printed', 'Printed a project'),
  template_shared: text('insights:act.shared', 'Shared a project'),
  template_imported: text('insights:act.imported', 'Imported it'),
  template_converted: text('insights:act.converted', 'Made it from a project'),
  template_archived: text('insights:act.archived', 'Archived it'),
}

type Props = { template: TemplateUse; firstDay: string; days: number; onClose: () => void }

/** Who uses a template, and what was done with it last. */
export function TemplateUsers({ template, firstDay, days, onClose }: Props) {
  const { t, i18n } = useTranslation('insights')
  const workspaceId = useWorkspaceId()
  const links = useUseLinks()
  const wish = { sortBy: 'templates_used', sortDir: 'desc', page: 0, pageSize: 100, search: '' } as const
  const people = useQuery({
    ...peopleUseQuery(workspaceId, days, wish, template.template_id),
    select: (rows) => rows.filter(({ templates_used }) => templates_used > 0),
  })
  const latest = useQuery(latestActsQuery(workspaceId, firstDay, template.template_id))
  const address = links.templateAddress(template)
  const head = 'pt-4 pb-1 text-sm font-semibold'
  return (
    <Sheet title={links.nameOfTemplate(template)} onClose={onClose}>
      <div className="px-4 py-3">
        {address && (
          <TextLink size="sm" to={address}>
            {t('openTemplate', 'Open the template')}
          </TextLink>
        )}
        <h3 className={head}>{t('whoUses', 'Who uses it')}</h3>
        <QueryView
          query={people}
          size="panel"
          empty={<p className="text-sm text-muted-foreground">{t('usedByNobody', 'Nobody used it in this period')}</p>}
        >
          {(rows) => (
            <ul className="divide-y">
              {rows.map(({ user_id, templates_used }) => (
                <li key={user_id} className="flex h-10 items-center justify-between gap-3 text-sm">
                  <Person id={user_id} size={24} formerName={t('somebody', 'Somebody who left')} />
                  <span className="tnum font-medium">{templates_used.toLocaleString(i18n.language)}</span>
                </li>
              ))}
            </ul>
          )}
        </QueryView>
        <h3 className={head}>{t('lately', 'Recently')}</h3>
        <QueryView query={latest} size="panel">
          {(rows) => (
            <ul className="divide-y">
              {rows.map(({ action, actor_user_id, occurred_at }) => {
                const name = acts[action]
                return (
                  <li key={`${occurred_at} ${action}`} className="flex min-h-10 items-center gap-3 text-sm">
                    <Person id={actor_user_id} size={24} isFaceOnly />
                    <span className="min-w-0 flex-1">{name ? t(name.key, name.english) : action}</span>
                    <span className="text-xs text-muted-foreground">
                      <Moment value={occurred_at} />
                    </span>
                  </li>
                )
              })}
            </ul>
          )}
        </QueryView>
      </div>
    </Sheet>
  )
}
