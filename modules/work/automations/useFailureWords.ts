import { useTranslation } from '~/packages/core/languages/useTranslation'

/** Why a run or an automation ended, in words. What another part of the product said is shown as it is. */
export function useFailureWords(): (reason: string) => string {
  const { t } = useTranslation('automations')
  const known: Record<string, string> = {
    started_itself: t('reason.startedItself', 'It started itself again and again'),
    switched_off: t('reason.switchedOff', 'Switched off'),
    left: t('reason.left', 'Whoever switched it on has left, or may no longer run automations'),
    no_right: t('reason.noRight', 'Whoever switched it on may not do this'),
    too_many_steps: t('reason.tooManySteps', 'A run can have 100 steps at most'),
    unknown_action: t('reason.unknownAction', 'This action no longer exists'),
    nobody_there: t('reason.nobodyThere', 'Nobody is left of the people it is for'),
    only_asker: t('reason.onlyAsker', 'Whoever switched it on can’t approve this themselves'),
    no_project: t('reason.noProject', 'The project is gone, or closed to whoever switched the automation on'),
    no_mailbox: t('reason.noMailbox', 'Whoever switched it on has no mailbox'),
    no_address: t('reason.noAddress', 'There was no email address to send it to'),
    no_ai: t('reason.noAI', 'AI is not available here yet'),
    ai_unclear: t('reason.aiUnclear', 'AI gave no clear answer'),
    broken: t('reason.broken', 'Something went wrong on our side'),
  }
  return (reason) => known[reason] ?? reason
}
