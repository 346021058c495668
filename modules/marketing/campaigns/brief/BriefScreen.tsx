import { useQuery } from '@tanstack/react-query'
import { Sparkles, Target, X } from 'lucide-react'
import { useState } from 'react'
import { Navigate } from 'react-router'
import { useContactSegments } from '~/modules/growth/services/useContactSegments'
import { PagePicker } from '~/modules/knowledge/services/PagePicker'
import { useBusinessFacts } from '~/modules/knowledge/services/profile/useBusinessFacts'
import { aiProviderQuery } from '~/packages/core/ai/aiProviderQuery'
import { completeMessages } from '~/packages/core/ai/completeMessages'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useFeatureFlag } from '~/packages/core/rights/useFeatureFlags'
import { useHasAi } from '~/packages/core/rights/useHasAi'
import { useModuleAccess } from '~/packages/core/rights/useModuleAccess'
import type { Translate } from '~/packages/core/translations'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { MissingAI } from '~/shared/connections/MissingAI'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { EmptyState } from '~/shared/ui/EmptyState'
import { IconButton } from '~/shared/ui/IconButton'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import type { Option } from '~/shared/ui/options'
import { Page } from '~/shared/ui/Page'
import { closeToast, showToast } from '~/shared/ui/showToast'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { BriefCards } from './BriefCards'
import {
  buildBriefMessages,
  isEmptyBrief,
  parseCampaignBrief,
  type BriefInput,
  type CampaignBrief,
} from './campaignBrief'
import { pageWords } from './pageWords'
import { useExampleBrief } from './useExampleBrief'

type Kept = { input: BriefInput & { pages?: Option[]; segmentIds?: string[] }; brief: CampaignBrief | null }
const nothing: Kept = { input: { goal: '' }, brief: null }
/** The brief names them so, whoever reads it. */
const channels = (t: Translate): Option[] => [
  { value: 'E-mail', label: t('campaignBrief:channel.email', 'Email') },
  { value: 'LinkedIn', label: 'LinkedIn' },
  { value: 'Phone', label: t('campaignBrief:channel.phone', 'Phone') },
  { value: 'Instagram', label: 'Instagram' },
  { value: 'Events', label: t('campaignBrief:channel.events', 'Events') },
]
const failure = 'campaign brief'

/** Has the AI plan a campaign from a goal in plain words. This browser keeps the goal and the brief. */
export function BriefScreen() {
  const { t } = useTranslation('campaignBrief')
  const workspaceId = useWorkspaceId()
  const key = `zorvex:campaign-brief:${useUserId()}:${workspaceId}`
  const [{ input, brief }, setKept] = usePersistedState<Kept>(key, nothing)
  const hasAi = useHasAi()
  const { enabled } = useFeatureFlag('ai_campaign_brief')
  const { data: hasProvider } = useQuery(aiProviderQuery)
  const { segments } = useContactSegments()
  const canRead = useModuleAccess().canAccess('knowledge', 'view')
  const example = useExampleBrief()
  const [isBusy, setBusy] = useState(false)
  const [problem, setProblem] = useState<string>()
  const change = (changes: Partial<Kept['input']>) =>
    setKept((before) => ({ ...before, input: { ...before.input, ...changes } }))
  const pages = input.pages ?? []
  // What the business profile says stands there until somebody writes something else.
  const facts = useBusinessFacts()
  const known: Partial<BriefInput> = {
    businessType: facts.business,
    targetCustomer: facts.customers,
    offer: facts.offer,
    location: facts.place,
    tone: facts.tone,
  }

  async function generate() {
    if (!input.goal.trim()) {
      setProblem(t('needGoal', 'Describe your campaign goal first.'))
      return
    }
    setProblem(undefined)
    if (!enabled) {
      showToast({ kind: 'info', title: t('aiDisabled', 'AI brief generation is not enabled for this workspace.') })
      return
    }
    setBusy(true)
    try {
      const crmSegments = segments.filter(({ id }) => input.segmentIds?.includes(id)).map(({ name }) => name)
      const knowledgeContext = await pageWords(
        workspaceId,
        pages.map(({ value }) => value),
      )
      const reply = await completeMessages(
        buildBriefMessages({ ...known, ...input, crmSegments, knowledgeContext }),
        4000,
      )
      const next = parseCampaignBrief(reply)
      if (isEmptyBrief(next)) throw new Error('The brief is empty')
      setKept((before) => ({ ...before, brief: next }))
      closeToast(failure)
      showToast({ title: t('generated', 'Draft brief ready for your review.') })
    } catch (error) {
      console.error('Campaign brief generation failed', error)
      showToast({ id: failure, kind: 'error', title: t('failed', 'Could not generate the brief. Please try again.') })
    } finally {
      setBusy(false)
    }
  }

  const field = (name: 'businessType' | 'targetCustomer' | 'offer' | 'location' | 'tone', label: string) => (
    <TextField
      label={label}
      autoComplete="off"
      value={input[name] ?? known[name] ?? ''}
      onChange={(text) => change({ [name]: text })}
    />
  )
  if (!hasAi) return <Navigate to="/marketing" replace />
  return (
    <Page title={t('title', 'Plan with AI')} path={<BackToList href="/marketing" />}>
      <div className="grid max-w-page grid-cols-1 items-start gap-6 pt-2 lg:grid-cols-[minmax(0,28rem)_minmax(0,1fr)]">
        <div className="grid grid-cols-1 gap-4">
          {hasProvider === false && (
            <MissingAI
              text={t(
                'noProvider',
                'AI is not available here yet, so no brief can be made. Your goal stays here until it is.',
              )}
            />
          )}
          <Textarea
            label={t('goal', 'What should the campaign achieve?')}
            placeholder={t('goalExample', 'Win twelve interior shops in Norway for the autumn glazes')}
            rows={4}
            required
            value={input.goal}
            onChange={(goal) => change({ goal })}
            problem={problem}
          />
          <div className="grid items-end gap-4 sm:grid-cols-2">
            {field('businessType', t('businessType', 'Your business'))}
            {field('targetCustomer', t('targetCustomer', 'Who you want to reach'))}
            {field('offer', t('offer', 'What you offer'))}
            {field('location', t('location', 'Where'))}
            {field('tone', t('tone', 'Tone'))}
            <MultiSelect
              label={t('channels', 'Channels')}
              options={channels(t)}
              value={input.channels ?? []}
              onChange={(next) => change({ channels: next })}
            />
          </div>
          {segments.length > 0 && (
            <MultiSelect
              label={t('segments', 'Segments')}
              options={segments.map(({ id, name }) => ({ value: id, label: name }))}
              value={input.segmentIds ?? []}
              onChange={(segmentIds) => change({ segmentIds })}
            />
          )}
          {canRead && <ChosenPages pages={pages} onChange={(next) => change({ pages: next })} />}
          <Button
            variant="primary"
            icon={Sparkles}
            onClick={generate}
            loading={isBusy}
            disabled={hasProvider === false}
          >
            {brief ? t('again', 'Make another brief') : t('generate', 'Make the brief')}
          </Button>
        </div>
        {brief ? (
          <BriefCards brief={brief} />
        ) : (
          <EmptyState
            icon={Target}
            title={t('none', 'No brief yet')}
            text={t('use', 'From one goal you get an audience, posts, emails and what to check before they leave')}
            actions={
              <Button
                onClick={() =>
                  setKept((before) => ({
                    input: { ...before.input, goal: before.input.goal || example.goal },
                    brief: example.brief,
                  }))
                }
              >
                {t('seeExample', 'See an example')}
              </Button>
            }
          />
        )}
      </div>
    </Page>
  )
}

type ChosenPagesProps = { pages: Option[]; onChange: (pages: Option[]) => void }

/** Pages of the wiki that the AI reads first. */
function ChosenPages({ pages, onChange }: ChosenPagesProps) {
  const { t } = useTranslation('campaignBrief')
  return (
    <div>
      <PagePicker
        isForAi
        label={t('pages', 'Pages of the knowledge base')}
        value={null}
        onChange={(page) => page && !pages.some(({ value }) => value === page.value) && onChange([...pages, page])}
      />
      {pages.map((page) => (
        <p key={page.value} className="mt-1 flex h-8 items-center gap-2 text-sm">
          <span className="min-w-0 flex-1 truncate">{page.label}</span>
          <IconButton
            icon={X}
            size="sm"
            label={t('removePage', 'Remove {{name}}', { name: page.label })}
            onClick={() => onChange(pages.filter(({ value }) => value !== page.value))}
          />
        </p>
      ))}
    </div>
  )
}
