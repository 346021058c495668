import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { FormSection } from '~/shared/ui/FormSection'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { Switch } from '~/shared/ui/Switch'
import { changeMailRule, mailRuleNames, mailRulesQuery, type MailRule } from './mailRules'

/** What becomes of a ticket when somebody writes. */
export function EmailAutomationRules() {
  const { t } = useTranslation('support')
  const workspaceId = useWorkspaceId()
  const queryClient = useQueryClient()
  const rules = useQuery(mailRulesQuery(workspaceId))
  const change = useMutation({
    mutationFn: (wanted: Parameters<typeof changeMailRule>[1]) => changeMailRule(workspaceId, wanted),
    meta: { failureTitle: t('rule.notSaved', 'The rule could not be saved') },
    onSettled: () => queryClient.invalidateQueries({ queryKey: ['support-automation-rule'] }),
  })
  const words: Record<MailRule, [label: string, help: string]> = {
    reopen_on_customer_reply: [
      t('mailRule.reopen', 'A customer’s reply reopens the ticket'),
      t('mailRule.reopenHelp', 'Even if it was pending. Without this rule only its assignee is told about the reply.'),
    ],
    pending_on_team_reply: [
      t('mailRule.pending', 'A reply from the team sets the ticket to pending'),
      t('mailRule.pendingHelp', 'It then waits for the customer'),
    ],
    auto_close_resolved: [
      t('mailRule.close', 'Solved tickets close by themselves'),
      t('mailRule.closeHelp', 'Once the customer has been silent for this long'),
    ],
  }
  return (
    <FormSection
      columns={1}
      title={t('support.emailAutomationRules', 'Email Automation Rules')}
      text={t(
        'support.automationRulesDescription',
        'Automatically update ticket status based on email activity. Enable the rules you want active.',
      )}
    >
      <QueryView query={rules} size="panel">
        {({ enabled, delayHours }) => (
          <ul className="divide-y rounded-lg border bg-card">
            {mailRuleNames.map((ruleId) => (
              <li key={ruleId} className="px-4 py-3">
                <Switch
                  label={words[ruleId][0]}
                  help={words[ruleId][1]}
                  disabled={change.isPending}
                  value={enabled[ruleId]}
                  onChange={(next) => change.mutate({ ruleId, enabled: next })}
                />
                {ruleId === 'auto_close_resolved' && enabled.auto_close_resolved && (
                  <ClosingHours saved={delayHours} onSave={(hours) => change.mutate({ ruleId, delayHours: hours })} />
                )}
              </li>
            ))}
          </ul>
        )}
      </QueryView>
    </FormSection>
  )
}

function ClosingHours({ saved, onSave }: { saved: number; onSave: (hours: number) => void }) {
  const { t } = useTranslation('support')
  const [hours, setHours] = useState<number | null>(saved)
  return (
    <div className="mt-3 max-w-32">
      <NumberField
        label={t('mailRule.hours', 'After hours')}
        min={1}
        max={10_000}
        value={hours}
        onChange={setHours}
        onCommit={(next) => (next ? onSave(next) : setHours(saved))}
      />
    </div>
  )
}
