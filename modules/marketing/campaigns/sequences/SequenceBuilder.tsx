import { useQuery, useQueryClient } from '@tanstack/react-query'
import { CirclePause, Play, Sparkles, Trash2 } from 'lucide-react'
import { useState } from 'react'
import { useNavigate } from 'react-router'
import { readersQuery } from '~/modules/marketing/campaigns/composer/peopleData'
import { useMarketingRights } from '~/modules/marketing/services/useMarketingRights'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { reasonOf } from '~/shared/notices/reasonOf'
import { deleteRow } from '~/shared/records/changeRow'
import { StateBadge } from '~/shared/records/states'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { BackToList } from '~/shared/ui/BackToList'
import { Button } from '~/shared/ui/Button'
import { MoreMenu } from '~/shared/ui/MoreMenu'
import { Page } from '~/shared/ui/Page'
import { SaveBar } from '~/shared/ui/SaveBar'
import { Sheet } from '~/shared/ui/Sheet'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { useMatchMedia } from '~/shared/ui/useMatchMedia'
import { SequencePeople } from './SequencePeople'
import { sequenceList, sequenceStatuses, type Sequence } from './sequences'
import { progressQuery, sequenceQueries, type StoredSequence } from './sequencesData'
import { SequenceSettings } from './SequenceSettings'
import { StepColumn } from './StepColumn'
import { StepEditor } from './StepEditor'
import { useSequenceBuilder } from './useSequenceBuilder'
import { useSequenceWords } from './useSequenceWords'

const DraftDialog = nextPart(() => import('./DraftDialog').then((file) => file.DraftDialog))

type Props = { stored?: StoredSequence; beginning?: Sequence }

/** A sequence from its beginning to its last mail. The chosen mail opens at the side. */
export function SequenceBuilder(props: Props) {
  const { stored } = props
  const { t } = useTranslation('sequences')
  const { canSend } = useMarketingRights()
  const words = useSequenceWords()
  const [isDrafting, setDrafting] = useState(false)
  const builder = useSequenceBuilder(props)
  const { sequence, status, tab, setTab, chosen, setChosen, change, problem } = builder
  const isWide = useMatchMedia('(min-width: 80rem)')
  const { data: readers = [] } = useQuery(
    readersQuery(useWorkspaceId(), sequence.list ? `list:${sequence.list}` : 'everyone'),
  )
  const { data: progress = [] } = useQuery(progressQuery(stored?.id ?? ''))
  const at = sequence.steps.findIndex((step) => step.id === chosen)
  const step = sequence.steps[at]
  const editor = step && (
    <StepEditor
      key={step.id}
      step={step}
      readers={readers}
      ahead={status === 'active' ? progress.find(({ step_id }) => step_id === step.id)?.ahead : 0}
      disabled={!canSend}
      onChange={(changes) => builder.changeStep(step.id, (one) => ({ ...one, ...changes }))}
      onFiles={(files) => void builder.takeFile(step.id, files)}
    />
  )
  const title = sequence.name || t('nav:newSequence', 'New Sequence')
  return (
    <Page
      title={title}
      scrolls={false}
      path={<BackToList href={sequenceList.href} />}
      beside={stored && <StateBadge states={sequenceStatuses} state={status} stored={status} />}
      actions={canSend && <Actions stored={stored} builder={builder} onDraft={() => setDrafting(true)} />}
    >
      {stored && (
        <Tabs
          isPageWide
          label={title}
          value={tab}
          onChange={setTab}
          tabs={[
            { value: 'mails', label: t('mails', 'Emails'), count: sequence.steps.length },
            { value: 'people', label: t('people', 'People'), count: stored.enrolled_count },
          ]}
        />
      )}
      {stored && tab === 'people' ? (
        <SequencePeople sequence={stored} canEdit={canSend} />
      ) : (
        <div className="flex min-h-0 flex-1">
          <div className="min-w-0 flex-1 overflow-y-auto px-4 py-4 md:px-6">
            <div className="mx-auto max-w-form">
              <SequenceSettings
                sequence={sequence}
                onChange={change}
                disabled={!canSend}
                lacks={problem && !('at' in problem) && problem.kind !== 'noSteps' ? problem.kind : undefined}
                problem={problem && words.problem(problem)}
              />
              <StepColumn
                steps={sequence.steps}
                progress={progress}
                problem={problem && 'at' in problem ? { at: problem.at, text: words.problem(problem) } : undefined}
                chosen={chosen}
                onChoose={builder.choose}
                onChange={(steps) => change({ steps })}
                onFiles={(stepId, files) => void builder.takeFile(stepId, files)}
                disabled={!canSend}
              />
              <SaveBar
                isChanged={builder.isChanged}
                loading={builder.isSaving}
                onDiscard={builder.discard}
                onSave={() => void builder.store(status)}
              />
            </div>
          </div>
          {isWide && editor && (
            <aside
              aria-label={words.nameOf(step, at)}
              className="w-[440px] shrink-0 overflow-y-auto border-s bg-background"
            >
              {editor}
            </aside>
          )}
        </div>
      )}
      {!isWide && editor && tab === 'mails' && (
        <Sheet title={words.nameOf(step, at)} onClose={() => setChosen(undefined)}>
          {editor}
        </Sheet>
      )}
      {isDrafting && <DraftDialog onDraft={builder.takeDraft} onClose={() => setDrafting(false)} />}
    </Page>
  )
}

type ActionsProps = { stored?: StoredSequence; builder: ReturnType<typeof useSequenceBuilder>; onDraft: () => void }

function Actions({ stored, builder, onDraft }: ActionsProps) {
  const { t } = useTranslation('sequences')
  const remove = useRemoval(stored)
  return (
    <>
      <Button icon={Sparkles} onClick={onDraft}>
        <span className="max-sm:sr-only">{t('draftTitle', 'Draft with AI')}</span>
      </Button>
      {builder.status === 'active' ? (
        <Button variant="primary" icon={CirclePause} onClick={builder.pause} loading={false}>
          {t('marketing:pause', 'Pause')}
        </Button>
      ) : (
        <Button variant="primary" icon={Play} onClick={() => builder.store('active')} loading={false}>
          {t('activate', 'Activate')}
        </Button>
      )}
      {stored && (
        <MoreMenu
          entries={[{ label: t('common:delete', 'Delete'), icon: Trash2, danger: true, onSelect: () => void remove() }]}
        />
      )}
    </>
  )
}

function useRemoval(stored: StoredSequence | undefined) {
  const { t } = useTranslation('sequences')
  const navigate = useNavigate()
  const queryClient = useQueryClient()
  return async () => {
    if (!stored) return
    const isSure = await askToConfirm({
      title: t('marketing:deleteTitle', 'Delete {{name}}?', { name: stored.name }),
      text: t('deleteText', 'Its emails are lost, and people who are in the middle of it get nothing more.'),
      action: t('common:delete', 'Delete'),
    })
    if (!isSure) return
    try {
      await deleteRow('hub_email_sequences', stored.id)
      void navigate(sequenceList.href)
      for (const name of sequenceQueries) void queryClient.invalidateQueries({ queryKey: [name] })
    } catch (error) {
      const text = reasonOf(error)
      showToast({ kind: 'error', title: t('notDeleted', 'The sequence could not be deleted'), text })
    }
  }
}
