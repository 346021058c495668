import { useMutation, useQueryClient } from '@tanstack/react-query'
import { Sparkles, Undo2 } from 'lucide-react'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { addDays } from '~/packages/core/time/days'
import { Dialog } from '~/shared/ui/Dialog'
import { SegmentedRadioGroup } from '~/shared/ui/SegmentedRadioGroup'
import { Switch } from '~/shared/ui/Switch'
import { useToday } from '~/shared/ui/useToday'
import { Textarea } from '~/shared/ui/Textarea'
import { TextField } from '~/shared/ui/TextField'
import { contentTypes, type ContentSuggestion } from '~/modules/create/shortVideos/posts'
import { keepPost } from '~/modules/create/shortVideos/postsData'
import { rowOfIdea, useIdeaDraft, type NewContentIdea } from './newIdea'
import { RefineField } from './RefineField'
import { useExpansion } from './useExpansion'
import { useWriting } from './useWriting'

type Props = {
  /** The post that is changed; without it there is a new one. */
  post?: ContentSuggestion
  /** For a new one: its day, and words that were typed already. */
  day?: string | null
  notes?: string
  onClose: () => void
  onSaved?: (id: string) => void
}

/** An idea in somebody's own words, with its days. AI can expand it. */
export function AddContentIdeaSheet({ post, day = null, notes = '', onClose, onSaved }: Props) {
  const { t } = useTranslation('glinto')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const { idea, change, forget, isBegun } = useIdeaDraft(post, day, notes)
  const [id] = useState(() => post?.id ?? crypto.randomUUID())
  const [isHeadlineMissing, setHeadlineMissing] = useState(false)
  const headline = useRef<HTMLInputElement>(null)
  const writing = useWriting()
  const close = () => {
    forget()
    onClose()
  }
  const save = useMutation({
    mutationFn: () =>
      keepPost({
        ...rowOfIdea(idea),
        id,
        is_proposal: false,
        ...(!post && { source_type: 'user', workspace_id: workspaceId }),
      }),
    meta: { failureTitle: t('post.notSaved', 'The post could not be saved') },
    onSuccess: () => {
      void queryClient.invalidateQueries({ queryKey: ['glinto-posts'] })
      close()
      onSaved?.(id)
    },
  })
  const submit = () => {
    const isMissing = !idea.headline.trim()
    setHeadlineMissing(isMissing)
    if (isMissing) headline.current?.focus()
    else save.mutate()
  }
  const { expanded, expand, undo } = useExpansion(idea, change, writing)
  const rest = { disabled: writing.isWriting }
  return (
    <Dialog
      title={post ? t('post.edit', 'Edit Post') : t('addContentIdea.title', 'Your Idea')}
      size="lg"
      onClose={close}
      isFilled={isBegun && !save.isPending}
      action={{
        label: t('common:save', 'Save'),
        onClick: submit,
        loading: save.isPending,
        disabled: writing.isWriting,
      }}
    >
      <div className="grid gap-4">
        <TextField
          {...rest}
          ref={headline}
          label={t('addContentIdea.headline', 'Headline')}
          required
          maxLength={300}
          value={idea.headline}
          onChange={(value) => {
            setHeadlineMissing(false)
            change({ headline: value })
          }}
          problem={
            isHeadlineMissing
              ? t('addContentIdea.headlineRequired', "Add a headline before saving — this is what we'll schedule.")
              : undefined
          }
        />
        <Textarea
          {...rest}
          label={t('addContentIdea.notes', 'Script or notes')}
          rows={4}
          maxLength={8000}
          value={idea.notes}
          onChange={(value) => change({ notes: value })}
        />
        <div className="flex flex-wrap gap-2">
          {writing.isWriting ? (
            <Button loading={false} onClick={writing.stop}>
              {t('writing.stop', 'Stop writing')}
            </Button>
          ) : (
            <Button icon={Sparkles} loading={false} onClick={() => expand()}>
              {t('addContentIdea.expand', 'Expand with AI')}
            </Button>
          )}
          {expanded && (
            <Button {...rest} variant="ghost" icon={Undo2} onClick={undo}>
              {t('refine.undo', 'Undo the change')}
            </Button>
          )}
        </div>
        {(expanded || post?.script_content) && (
          <RefineField
            originalIdea={expanded?.words ?? idea.headline}
            draft={{ headline: idea.headline, script_content: idea.notes, caption: idea.caption }}
            contentType={idea.contentType}
            writing={writing}
            onChange={({ headline: title, script_content, caption }) =>
              change({ headline: title, notes: script_content, caption })
            }
          />
        )}
        <Textarea
          {...rest}
          label={t('post.caption', 'Caption')}
          rows={2}
          maxLength={5000}
          value={idea.caption}
          onChange={(value) => change({ caption: value })}
        />
        <SegmentedRadioGroup
          {...rest}
          label={t('post.type', 'Kind')}
          options={contentTypes.map(({ value, label }) => ({ value, label: t(label.key, label.english) }))}
          value={idea.contentType}
          onChange={(contentType) => change({ contentType })}
        />
        <Days idea={idea} onChange={change} />
      </div>
    </Dialog>
  )
}

function Days({ idea, onChange }: { idea: NewContentIdea; onChange: (changes: Partial<NewContentIdea>) => void }) {
  const { t } = useTranslation('glinto')
  const tomorrow = addDays(useToday(), 1)
  const plan = (isScheduled: boolean) => {
    const isWithoutDay = isScheduled && !idea.postOnDate && !idea.recordByDate
    onChange({ isScheduled, ...(isWithoutDay && { postOnDate: tomorrow, recordByDate: tomorrow }) })
  }
  const isEarly = idea.postOnDate && idea.recordByDate && idea.postOnDate < idea.recordByDate
  const early = isEarly ? t('addContentIdea.early', 'It would be posted before it is recorded') : undefined
  return (
    <fieldset className="grid gap-4 border-t pt-4">
      <legend className="sr-only">{t('addContentIdea.days', 'Days')}</legend>
      <Switch
        label={t('addContentIdea.plan', 'Plan it')}
        help={t('addContentIdea.planText', 'It then appears in your calendar')}
        value={idea.isScheduled}
        onChange={plan}
      />
      {idea.isScheduled && (
        <div className="grid gap-4 sm:grid-cols-2">
          <div className="grid content-start gap-2">
            <DatePicker
              label={t('addContentIdea.recordBy', 'Record by')}
              value={idea.recordByDate}
              help={early}
              onChange={(recordByDate) => onChange({ recordByDate })}
            />
            <Checkbox
              label={t('addContentIdea.remindToRecord', 'Remind me at 9:00')}
              value={idea.notifyRecordReminder}
              onChange={(notifyRecordReminder) => onChange({ notifyRecordReminder })}
            />
          </div>
          <div className="grid content-start gap-2">
            <DatePicker
              label={t('addContentIdea.postOn', 'Post on')}
              value={idea.postOnDate}
              help={early}
              onChange={(postOnDate) => onChange({ postOnDate })}
            />
            <Checkbox
              label={t('addContentIdea.remindToPost', 'Remind me at 12:00')}
              value={idea.notifyPostReminder}
              onChange={(notifyPostReminder) => onChange({ notifyPostReminder })}
            />
          </div>
        </div>
      )}
    </fieldset>
  )
}
