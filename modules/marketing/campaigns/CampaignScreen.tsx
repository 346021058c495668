import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CirclePause, Copy, Pencil, Play, Send, Trash2 } from 'lucide-react'
import { useNavigate, useParams, useSearchParams } from 'react-router'
import { MailchimpSyncBadge } from '~/modules/marketing/services/MailchimpSyncBadge'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { callFunction } from '~/packages/db/callFunction'
import { reasonOf } from '~/shared/notices/reasonOf'
import { deleteRow } from '~/shared/records/changeRow'
import { RecordPage } from '~/shared/records/RecordPage'
import { RecordView } from '~/shared/records/RecordView'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { CampaignBadge } from './CampaignBadge'
import { CampaignDetails } from './CampaignDetails'
import { CampaignResult } from './CampaignResult'
import { campaignAddress, campaignList, campaignTitle, isRunning } from './campaigns'
import {
  campaignQuery,
  campaignsPageQuery,
  draftPeopleQuery,
  keepCampaign,
  recipientsQuery,
  type Campaign,
} from './campaignsData'
import { UnknownFields } from './composer/UnknownFields'
import { MailPreview, type Reader } from './MailPreview'
import { SendDialog } from './sending/SendDialog'
import { SendProgress } from './sending/SendProgress'
import { useStart } from './sending/useStart'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'

export function CampaignScreen() {
  const { t } = useTranslation('marketing')
  const { id = '' } = useParams()
  return (
    <RecordView
      query={useQuery(campaignQuery(useWorkspaceId(), id))}
      failed={t('oneFailed', 'This campaign could not be loaded')}
      missing={t('missing', 'This campaign no longer exists, or you do not have access')}
      list={campaignList}
    >
      {(campaign) => <OpenCampaign key={campaign.id} campaign={campaign} />}
    </RecordView>
  )
}

const Synced = ({ campaign: { mailchimp_campaign_id, mailchimp_synced_at } }: { campaign: Campaign }) => (
  <MailchimpSyncBadge mailchimpCampaignId={mailchimp_campaign_id} mailchimpSyncedAt={mailchimp_synced_at} />
)

/** The mail as its readers see it, once it is sent below what they made of it. At the side who gets it. */
function OpenCampaign({ campaign }: { campaign: Campaign }) {
  const { t } = useTranslation('marketing')
  const { id, status, workspace_id } = campaign
  const [params, setParams] = useSearchParams()
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const { canSend } = useMarketingRights()
  const { pause, goOn } = useStart(campaign)
  const menu = useCampaignMenu(campaign)
  const isDraft = status === 'draft'
  const setSending = (isOpen: boolean) => setParams(isOpen ? { send: '' } : {}, { replace: true })
  return (
    <RecordPage
      kind="campaign"
      id={id}
      title={campaignTitle(campaign.name)}
      badge={
        <span className="flex items-center gap-2">
          <CampaignBadge status={status} />
          <Synced campaign={campaign} />
        </span>
      }
      list={campaignList}
      readPage={(state) => queryClient.fetchQuery(campaignsPageQuery(workspace_id, state))}
      actions={
        canSend && (
          <>
            {isDraft && (
              <Button icon={Pencil} onClick={() => void navigate(`${campaignAddress(id)}/edit`)}>
                {t('edit', 'Edit')}
              </Button>
            )}
            {isDraft && (
              <Button variant="primary" icon={Send} onClick={() => setSending(true)}>
                {t('send', 'Send…')}
              </Button>
            )}
            {isRunning(status) && (
              <Button variant="primary" icon={CirclePause} onClick={pause} loading={false}>
                {t('pause', 'Pause')}
              </Button>
            )}
            {status === 'scheduled' && (
              <Button icon={CirclePause} onClick={pause} loading={false}>
                {t('callOff', 'Call off')}
              </Button>
            )}
            {status === 'paused' && (
              <Button variant="primary" icon={Play} onClick={goOn} loading={false}>
                {t('continue', 'Continue')}
              </Button>
            )}
          </>
        )
      }
      menu={canSend ? menu : undefined}
      progress={!isDraft && status !== 'sent' && <SendProgress campaign={campaign} />}
      details={<CampaignDetails campaign={campaign} />}
    >
      <div className="grid grid-cols-1 gap-8">
        {campaign.has_recipients && <CampaignResult campaign={campaign} />}
        <Mail campaign={campaign} canTest={canSend} />
      </div>
      {params.has('send') && isDraft && canSend && <SendDialog campaign={campaign} onClose={() => setSending(false)} />}
    </RecordPage>
  )
}

function Mail({ campaign, canTest }: { campaign: Campaign; canTest: boolean }) {
  const { t } = useTranslation('marketing')
  const isDraft = !campaign.has_recipients
  const { data: people = [] } = useQuery({ ...draftPeopleQuery(campaign.id, 12), enabled: isDraft })
  const { data: sent = [] } = useQuery({ ...recipientsQuery(campaign.id, 12), enabled: !isDraft })
  const readers: Reader[] = isDraft
    ? people
        .filter(({ left_out }) => !left_out)
        .map(({ contact_id, full_name, email }) => ({ id: contact_id, name: full_name || email, email }))
    : sent.map(({ id, full_name, email }) => ({ id, name: full_name || email, email }))
  const test = async (reader: Reader | undefined) => {
    const answer = await callFunction('test-campaign', { id: campaign.id, name: reader?.name }).catch(
      (error: Error) => error,
    )
    if (answer instanceof Error)
      showToast({ kind: 'error', title: t('testFailed', 'The test could not be sent'), text: answer.message })
    else showToast({ title: t('testSent', 'Test sent to {{address}}', { address: answer.to }) })
  }
  const [subject, html] = [campaign.subject ?? '', campaign.html_content ?? '']
  return (
    <div>
      <MailPreview
        subject={subject}
        html={html}
        readers={readers}
        actions={(reader) =>
          canTest && (
            <Button variant="ghost" size="sm" onClick={() => test(reader)} loading={false}>
              {t('sendTest', 'Send me a test')}
            </Button>
          )
        }
      />
      {isDraft && <UnknownFields subject={subject} html={html} />}
    </div>
  )
}

function useCampaignMenu(campaign: Campaign) {
  const { t } = useTranslation('marketing')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  const refresh = () => queryClient.invalidateQueries({ queryKey: ['email-campaigns'] })
  const copy = async () => {
    const id = crypto.randomUUID()
    const { workspace_id, subject, message, html_content, from_name, from_email, reply_to } = campaign
    const { audience, list_id, segment_id, contact_ids, json_content, design_id, plain_text } = campaign
    const name = t('copyOf', '{{name}} (copy)', { name: campaign.name })
    await keepCampaign({
      id,
      workspace_id,
      name,
      subject,
      message,
      html_content,
      json_content,
      design_id,
      plain_text,
      from_name,
      from_email,
      reply_to,
      audience,
      list_id,
      segment_id,
      contact_ids,
    })
    void refresh()
    void navigate(campaignAddress(id))
  }
  const remove = async () => {
    const isSure = await askToConfirm({
      title: t('deleteTitle', 'Delete {{name}}?', { name: campaignTitle(campaign.name) }),
      text: t('deleteText', 'The draft and its text will be lost.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return
    await deleteRow('hub_email_campaigns', campaign.id)
    void navigate(campaignList.href)
    void refresh()
  }
  const tell = (title: string) => (error: Error) => showToast({ kind: 'error', title, text: reasonOf(error) })
  return [
    {
      label: t('duplicate', 'Duplicate'),
      icon: Copy,
      onSelect: () => void copy().catch(tell(t('notCopied', 'The campaign could not be duplicated'))),
    },
    campaign.status === 'draft' && {
      label: t('common:delete', 'Delete'),
      icon: Trash2,
      danger: true,
      onSelect: () => void remove().catch(tell(t('notDeleted', 'The campaign could not be deleted'))),
    },
  ]
}
