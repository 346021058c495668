import { Check, RotateCw } from 'lucide-react'
import { useState } from 'react'
import { useStoredRefusal } from '~/packages/core/languages/useStoredRefusal'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jsonObject, jsonText } from '~/packages/db/jsonObject'
import { Button } from '~/shared/ui/Button'
import { Textarea } from '~/shared/ui/Textarea'
import type { TaskDetails } from './taskDetailsData'
import { useResolveDelegation, useRetryDelegation } from './taskDelegations'

type Delegation = TaskDetails['delegations'][number]

/** What bots do with a task, and their drafts, which a person changes, approves or discards. */
export function TaskDrafts({ task, canEdit }: { task: TaskDetails; canEdit: boolean }) {
  return task.delegations.map((delegation) => (
    <TaskDraft key={`${delegation.id} ${delegation.status}`} delegation={delegation} canEdit={canEdit} />
  ))
}

function TaskDraft({ delegation, canEdit }: { delegation: Delegation; canEdit: boolean }) {
  const { t } = useTranslation('work')
  const { id, bot, status } = delegation
  const draft = jsonObject(delegation.draft)
  const [text, setText] = useState(jsonText(draft.text))
  const problem = useStoredRefusal(jsonText(draft.problem) || undefined)
  const resolve = useResolveDelegation()
  const retry = useRetryDelegation()
  const discard = (label: string) => (
    <Button
      size="sm"
      variant="ghost"
      loading={resolve.isPending && resolve.variables.action === 'discard'}
      onClick={() => resolve.mutate({ id, action: 'discard' })}
    >
      {label}
    </Button>
  )
  const title =
    status === 'queued'
      ? t('delegation.works', '{{bot}} prepares a draft', { bot })
      : status === 'failed'
        ? t('delegation.notDrafted', '{{bot}} could not prepare a draft', { bot })
        : t('delegation.draftBy', 'Draft by {{bot}}', { bot })
  return (
    <section aria-label={title} className="grid gap-3 rounded-lg border p-3 text-sm">
      <h3 className="font-semibold">{title}</h3>
      {status === 'failed' && problem && <p className="text-red-text">{problem}</p>}
      {status === 'needs_approval' && (
        <Textarea
          hideLabel
          label={title}
          rows={4}
          value={text}
          readOnly={!canEdit}
          onChange={setText}
          help={t('delegation.use', 'Change it as you like. What you approve becomes a comment on this task.')}
        />
      )}
      {canEdit && (
        <div className="flex gap-2">
          {status === 'needs_approval' && (
            <Button
              size="sm"
              variant="primary"
              icon={Check}
              disabled={!text.trim()}
              loading={resolve.isPending && resolve.variables.action === 'approve'}
              onClick={() => resolve.mutate({ id, action: 'approve', text: text.trim() })}
            >
              {t('delegation.approve', 'Approve')}
            </Button>
          )}
          {status === 'failed' && (
            <Button size="sm" icon={RotateCw} loading={retry.isPending} onClick={() => retry.mutate(id)}>
              {t('delegation.retry', 'Try again')}
            </Button>
          )}
          {discard(status === 'queued' ? t('delegation.takeBack', 'Take it back') : t('delegation.discard', 'Discard'))}
        </div>
      )}
    </section>
  )
}
