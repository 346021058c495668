/*
 * Wraps the groups tab in a page of its own, with a title and a description. The page itself does
 * not scroll; the inner container does, so the description scrolls along with the groups.
 */
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Page } from '~/shared/ui/Page'
import { GroupsTab } from './GroupsTab'

/** The groups for everybody on the team; administrators have them among the other tabs, too. */
export function WorkspaceGroupsPage() {
  const { t } = useTranslation('ui-settings')
  // Used twice, as the meta description and as the visible text.
  const description = t(
    'workspaceGroups.description',
    'Create color-coded team groups and review who belongs to each one.',
  )
  return (
    <Page ground="sheet" scrolls={false} title={t('workspaceGroups.title', 'Workspace groups')}>
      <meta name="description" content={description} />
      <div className="min-h-0 flex-1 overflow-y-auto px-4 pb-6 md:px-6">
        <p className="pb-6 text-sm text-muted-foreground">{description}</p>
        <GroupsTab />
      </div>
    </Page>
  )
}
