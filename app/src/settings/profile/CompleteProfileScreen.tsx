import { ChevronRight, CircleCheck } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { buildProfileFieldLink, missingFields } from './neededFields'
import { useOwnProfile } from './useOwnProfile'

/** What is missing in one's profile, each with the way to its field. */
export function CompleteProfileScreen() {
  const { t } = useTranslation('ui-settings')
  return (
    <Page title={t('needed.title', 'Complete your profile')} width="form">
      <QueryView query={useOwnProfile()}>
        {(profile) => {
          const missing = profile ? missingFields(profile) : []
          return missing.length === 0 ? (
            <EmptyState
              icon={CircleCheck}
              title={t('needed.nothing', 'Your profile is complete')}
              text={t('needed.nothingText', 'You can change it at any time in your settings')}
            />
          ) : (
            <ul className="rounded-lg border bg-card">
              {missing.map((field) => (
                <li key={field.key} className="border-b last:border-b-0">
                  <Link
                    to={buildProfileFieldLink(field)}
                    className="ring-inset-focus flex items-center gap-3 px-4 py-3 text-sm hover:bg-hover"
                  >
                    <span className="min-w-0 flex-1">
                      <span className="block font-medium">{t(field.label.key, field.label.english)}</span>
                      <span className="block text-muted-foreground">{t(field.use.key, field.use.english)}</span>
                    </span>
                    <ChevronRight size={16} className="text-subtle-foreground rtl:-scale-x-100" aria-hidden />
                  </Link>
                </li>
              ))}
            </ul>
          )
        }}
      </QueryView>
    </Page>
  )
}
