import { useTranslation } from '~/packages/core/languages/useTranslation'
import { askToConfirm } from '~/shared/ui/askToConfirm'
import { Button } from '~/shared/ui/Button'
import { RunResult } from './RunResult'
import { useAppRun } from './useAppRun'
import { statusOf, WorkStep } from './WorkStep'

type Props = { slug: string; isOpen: boolean; isDone: boolean }

/** Sets what new rows of the app begin with, and takes that back. */
export function DefaultsStep({ slug, isOpen, isDone }: Props) {
  const { t } = useTranslation('rollout')
  const { run, isRunning, begin } = useAppRun('defaults', slug)
  const ask = async (operation: 'execute' | 'rollback') => {
    const isBack = operation === 'rollback'
    const isMeant = await askToConfirm({
      title: isBack ? t('apps.removeDefaultsAsk', 'Remove the defaults?') : t('apps.defaultsAsk', 'Set the defaults?'),
      text: isBack
        ? t('apps.removeDefaultsText', 'Each column gets back the default that it had before.')
        : t(
            'apps.defaultsConfirm',
            'New rows then record who on the platform creates them. Existing rows stay as they are.',
          ),
      action: isBack ? t('apps.takeBack', 'Remove defaults') : t('apps.setDefaults', 'Set defaults'),
    })
    if (isMeant) begin(operation)
  }
  return (
    <WorkStep
      step={4}
      label={t('apps.defaults', 'Set defaults')}
      text={t('apps.defaultsText', 'New rows record who created them, and when.')}
      status={statusOf(isOpen, isDone)}
    >
      <span className="flex gap-2">
        <Button loading={isRunning} onClick={() => ask('execute')}>
          {t('apps.setDefaults', 'Set defaults')}
        </Button>
        {run && !isRunning && run.operation === 'execute' && (
          <Button variant="ghost" onClick={() => ask('rollback')}>
            {t('apps.takeBack', 'Remove defaults')}
          </Button>
        )}
      </span>
      {run && <RunResult run={run} isRunning={isRunning} />}
    </WorkStep>
  )
}
