/*
 * Draws a scrollable list of links, one for each project, whose target depends on both the id and
 * the kind. An empty `projects` still draws the bordered box, so the caller decides whether the
 * list appears.
 */
import { Link } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { SharedProject } from '~/modules/auth/services/joining/sharedProjects'
import { useProjectAddress } from '~/shared/editor/projects/openProjectByType'

/** The projects of others that somebody without a workspace may open. */
export function SharedProjects({ projects, hasTitle }: { projects: SharedProject[]; hasTitle: boolean }) {
  const { t } = useTranslation('onboarding')
  // The hook returns a plain function, which may be called inside the loop below, where a hook
  // itself may not.
  const addressOf = useProjectAddress()
  return (
    <section className="space-y-2">
      {hasTitle && <h2 className="text-base font-semibold">{t('ways.sharedTitle', 'Shared with you')}</h2>}
      <ul className="max-h-80 overflow-y-auto rounded-lg border bg-card">
        {projects.map(({ id, name, kind }) => (
          <li key={id} className="border-b last:border-0">
            <Link
              to={addressOf(id, kind)}
              className="flex min-h-12 items-center p-4 text-base font-semibold wrap-anywhere hover:bg-muted"
            >
              {name}
            </Link>
          </li>
        ))}
      </ul>
    </section>
  )
}
