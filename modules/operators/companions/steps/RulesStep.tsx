import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { RunResult } from './RunResult'
import { useAppRun } from './useAppRun'
import { statusOf, WorkStep } from './WorkStep'

/** Moves the access rules of the app to the platform's identity, and back. What was moved can be taken back at any time. */
export function RulesStep({ slug, isOpen }: { slug: string; isOpen: boolean }) {
  const { t } = useTranslation('rollout')
  const [withMarked, setWithMarked] = useState(false)
  const { run, isRunning, begin } = useAppRun('cutover', slug)
  const isMoved = run?.operation === 'execute' && run.status === 'completed' && run.failed === 0
  const questions = {
    execute: {
      title: t('apps.moveAsk', 'Move the access rules to the platform?'),
      text: t(
        'apps.moveConfirm',
        'They then go by people’s platform accounts. The previous rules are kept, so that you can roll back.',
      ),
      action: t('apps.move', 'Move rules'),
    },
    rollback: {
      title: t('apps.rollbackAsk', 'Restore the previous rules?'),
      text: t('apps.rollbackText', 'Rules that somebody has changed since stay as they are.'),
      action: t('apps.rollback', 'Roll back'),
    },
    'force-rollback': {
      title: t('apps.forceAsk', 'Force the rules back to the app’s own accounts?'),
      text: t(
        'apps.forceText',
        'This also changes rules whose previous version was not kept, and those that somebody has changed since.',
      ),
      action: t('apps.force', 'Force back'),
      danger: true,
    },
  }
  const ask = async (operation: keyof typeof questions) => {
    if (!(await askToConfirm(questions[operation]))) return
    begin(operation, operation === 'execute' ? { include_needs_review: withMarked } : {})
  }
  return (
    <WorkStep
      step={5}
      label={t('apps.rules', 'Move the access rules')}
      text={t('apps.rulesText', 'The app’s rules then go by people’s platform accounts.')}
      status={run && !isOpen ? 'active' : statusOf(isOpen, isOpen && isMoved)}
    >
      {isOpen && (
        <Checkbox
          label={t('apps.withMarked', 'Include rules that need a review')}
          help={t('apps.withMarkedHelp', 'They also identify people in another way.')}
          value={withMarked}
          onChange={setWithMarked}
        />
      )}
      <span className="flex flex-wrap gap-2">
        {isOpen && (
          <Button variant="primary" loading={isRunning} onClick={() => ask('execute')}>
            {t('apps.move', 'Move rules')}
          </Button>
        )}
        <Button disabled={isRunning} onClick={() => ask('rollback')}>
          {t('apps.rollback', 'Roll back')}
        </Button>
        <Button variant="ghost" disabled={isRunning} onClick={() => ask('force-rollback')}>
          {t('apps.force', 'Force back')}
        </Button>
      </span>
      {run && <RunResult run={run} isRunning={isRunning} />}
    </WorkStep>
  )
}
