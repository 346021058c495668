import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserRole } from '~/packages/core/rights/useUserRole'
import { ConnectionRow } from '~/shared/connections/ConnectionRow'
import { FormSection } from '~/shared/ui/FormSection'
import { FeedbackFormSettings } from './FeedbackFormSettings'
import { MailChannel } from './MailChannel'
import { SocialChannels } from './SocialChannels'

/** The ways by which requests come in. */
export function ChannelsPage() {
  const { t } = useTranslation('support')
  const { isAdmin } = useUserRole()
  return (
    <>
      <MailChannel />
      <SocialChannels />
      <FormSection
        columns={1}
        title="Jira"
        text={t(
          'jira.text',
          'For work that developers have to do: make an issue from a ticket, and see its progress there.',
        )}
      >
        <ul className="border-y">
          <ConnectionRow service="jira" owner="workspace" canChange={isAdmin} />
        </ul>
      </FormSection>
      <FeedbackFormSettings />
    </>
  )
}
