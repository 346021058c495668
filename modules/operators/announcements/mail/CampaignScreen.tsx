import { useQuery } from '@tanstack/react-query'
import { Suspense, useState } from 'react'
import { useNavigate, useParams } from 'react-router'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { StateBadge } from '~/shared/records/states'
import { useForm } from '~/shared/records/useForm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { LeaveQuestion } from '~/shared/ui/LeaveQuestion'
import { Page } from '~/shared/ui/Page'
import { QueryView } from '~/shared/ui/QueryView'
import { Skeleton } from '~/shared/ui/Skeleton'
import { TextField } from '~/shared/ui/TextField'
import { CampaignAudience } from './CampaignAudience'
import { LaunchSection } from './LaunchSection'
import { campaignList, campaignOf, campaignStates, type PlatformCampaign } from './platformCampaigns'
import { SentCampaign } from './SentCampaign'
import { TestSection } from './TestSection'
import { usePlatformCampaignActions, usePlatformCampaignQueries } from './usePlatformCampaigns'

const TextEditor = lazyPart(() => import('~/shared/writing/TextEditor').then((file) => file.TextEditor))

/** One mail to many: what it says, who gets it, a test, and the launch. Once it left, what became of it. */
export function CampaignScreen() {
  const { t } = useTranslation('admin')
  const { id = '' } = useParams()
  const isNew = id === 'new'
  const { one } = usePlatformCampaignQueries()
  const query = useQuery(one(isNew ? '' : id))
  if (isNew) return <Campaign key="new" campaign={campaignOf({ status: 'draft' })} />
  return (
    <QueryView query={query} errorTitle={t('campaigns.oneFailed', 'This campaign could not be loaded')}>
      {(campaign) => <Campaign key={campaign.id} campaign={campaign} />}
    </QueryView>
  )
}

function Campaign({ campaign }: { campaign: PlatformCampaign }) {
  const { t } = useTranslation('admin')
  const navigate = useNavigate()
  const actions = usePlatformCampaignActions()
  const { save } = actions
  const { name, subject, html_content, from_name, reply_to, audience, target_workspace_ids, target_locales } = campaign
  const form = useForm(
    { name, subject, html_content, from_name, reply_to, audience, target_workspace_ids, target_locales },
    (values) => ({
      subject: !values.subject.trim() && t('campaigns.noSubject', 'Enter a subject'),
      reply_to:
        values.reply_to.trim() &&
        !values.reply_to.includes('@') &&
        t('campaigns.noAddress', 'This is not an email address'),
    }),
  )
  const [kept, setKept] = useState(form.values)
  /** What is tested and sent is what stands here. Undefined where something is still lacking. */
  const store = async (): Promise<PlatformCampaign | undefined> => {
    if (!form.check()) return undefined
    const { name: typed, from_name: sender, reply_to: answers, ...fields } = form.values
    const stored = {
      ...fields,
      name: typed.trim() || fields.subject,
      from_name: sender.trim() || null,
      reply_to: answers.trim() || null,
    }
    const saved = await save.mutateAsync({ id: campaign.id || undefined, fields: stored }).catch(() => undefined)
    if (saved) setKept(form.values)
    return saved
  }
  /** A new one has its own address once it is stored, and what was begun with it is done. */
  const open = (saved: PlatformCampaign | undefined) => {
    if (!saved || campaign.id) return
    // The question about leaving has to be gone first.
    setTimeout(() => void navigate(`/super-admin/announcements/mail/${saved.id}`, { replace: true }))
  }
  if (campaign.status !== 'draft') return <SentCampaign campaign={campaign} actions={actions} />
  return (
    <Page
      title={campaign.name || t('campaigns.new', 'New Campaign')}
      path={<BackToList href={campaignList} />}
      beside={<StateBadge states={campaignStates} state={campaign.status} stored={campaign.stored} />}
      width="form"
      actions={
        <Button loading={save.isPending} onClick={() => store().then(open)}>
          {t('campaigns.save', 'Save draft')}
        </Button>
      }
    >
      <LeaveQuestion isChanged={JSON.stringify(form.values) !== JSON.stringify(kept)} />
      <FormSection title={t('campaigns.content', 'Content')}>
        <TextField label={t('userManagement.name', 'Name')} {...form.field('name')} />
        <TextField required label={t('campaigns.subject', 'Subject')} {...form.field('subject')} />
        <TextField label={t('campaigns.sender', 'Sender name')} placeholder="Zorvex" {...form.field('from_name')} />
        <TextField label={t('campaigns.replyTo', 'Replies go to')} type="email" {...form.field('reply_to')} />
        <div className="sm:col-span-2">
          <p className="mb-1 text-sm font-medium">{t('campaigns.message', 'Message')}</p>
          <div className="min-h-64 rounded-md border border-input bg-card px-3 py-2 text-base focus-within:border-primary">
            <Suspense fallback={<Skeleton rows={4} />}>
              <TextEditor
                label={t('campaigns.message', 'Message')}
                value={form.values.html_content}
                onChange={(html) => form.change({ html_content: html })}
              />
            </Suspense>
          </div>
        </div>
      </FormSection>
      <CampaignAudience form={form} />
      <TestSection store={store} onTested={open} />
      <LaunchSection campaign={campaign} actions={actions} store={store} onLaunched={open} />
    </Page>
  )
}
