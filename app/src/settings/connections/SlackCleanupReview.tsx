import { useQuery } from '@tanstack/react-query'
import { Clapperboard, FileText, Image, PackageOpen, Unplug } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Link } from 'react-router'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { EmptyState } from '~/shared/ui/EmptyState'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { CleanupFileList } from './CleanupFileList'
import { CleanupSection } from './CleanupSection'
import { fileKinds, slackCleanupQuery } from './slackCleanup'

const icons = { pictures: Image, films: Clapperboard, documents: FileText }

/** After Slack is gone: what it had brought in, which stays, and what was removed. */
export function SlackCleanupReview() {
  const { t, i18n } = useTranslation('slackCleanupReview')
  const review = useQuery(slackCleanupQuery(useWorkspaceId()))
  const titles = {
    pictures: t('pictures', 'Images'),
    films: t('films', 'Videos'),
    documents: t('documents', 'Documents'),
  }
  const day = new Intl.DateTimeFormat(i18n.language, { dateStyle: 'long' })
  return (
    <Page title={t('title', 'What came from Slack')} width="form">
      <p className="mb-6 text-sm text-muted-foreground">
        {t('text', 'Files that Slack brought in stay in your library when Slack is disconnected.')}{' '}
        <Link to="/settings/connections" className="font-medium text-primary-text">
          {t('back', 'Back to Connections')}
        </Link>
      </p>
      <QueryView query={review} errorTitle={t('failed', 'The review could not be loaded')}>
        {({ files, removed }) => {
          const kinds = fileKinds.filter((kind) => files[kind].length > 0)
          if (kinds.length === 0 && removed.length === 0) {
            return (
              <EmptyState
                icon={PackageOpen}
                title={t('none', 'Nothing from Slack')}
                text={t(
                  'noneText',
                  'Files that come in from Slack are listed here, with sign-ins to Slack that were removed.',
                )}
              />
            )
          }
          return (
            <div className="grid grid-cols-1 gap-3">
              {kinds.map((kind, index) => (
                <CleanupSection
                  key={kind}
                  title={titles[kind]}
                  icon={icons[kind]}
                  badge={t('kept', '{{count}} kept', { count: files[kind].length })}
                  badgeColor="green"
                  defaultOpen={index === 0}
                >
                  <CleanupFileList paths={files[kind]} />
                </CleanupSection>
              ))}
              {removed.length > 0 && (
                <CleanupSection
                  title={t('access', 'Access to Slack')}
                  icon={Unplug}
                  badge={t('removed', '{{count}} removed', { count: removed.length })}
                  badgeColor="red"
                  defaultOpen={kinds.length === 0}
                >
                  <ul className="grid grid-cols-1 gap-1.5 text-sm">
                    {removed.map(({ id, at, account }) => (
                      <li key={id}>
                        {t('removedOn', 'Sign-in of {{account}}, removed on {{day}}', {
                          account,
                          day: day.format(new Date(at)),
                        })}
                      </li>
                    ))}
                  </ul>
                </CleanupSection>
              )}
            </div>
          )
        }}
      </QueryView>
    </Page>
  )
}
