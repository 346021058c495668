import { useMutation, useQueryClient } from '@tanstack/react-query'
import { companionsQuery } from '~/modules/operators/companions/companionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { showToast } from '~/shared/ui/showToast'
import { StatusBadge } from '~/shared/ui/StatusBadge'
import { statusOf, WorkStep } from './WorkStep'

/** Tries every access rule of the app. */
export function TestStep({ slug, isDone }: { slug: string; isDone: boolean }) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  const test = useMutation({
    mutationFn: () => callFunction('app-cutover', { operation: 'test-cutover', app_slug: slug }, 'checks'),
    meta: { failureTitle: t('apps.notTested', 'The access rules could not be tested') },
    onSuccess: (checks) => {
      const count = checks.filter(({ status }) => status === 'fail').length
      showToast(
        count === 0
          ? { title: t('apps.testPassed', 'The test passed. The access rules work as they should') }
          : {
              kind: 'error',
              title: t('apps.testFound', 'Test found {{count}} issue(s) — check results below', { count }),
            },
      )
      return queryClient.invalidateQueries(companionsQuery)
    },
  })
  const checks = test.data ?? []
  const badges = {
    pass: { variant: 'green', label: t('apps.pass', 'Works') },
    fail: { variant: 'red', label: t('apps.fail', 'Fails') },
    review: { variant: 'amber', label: t('apps.review', 'Needs a review') },
  } as const
  return (
    <WorkStep
      step={1}
      label={t('apps.test', 'Test the access rules')}
      text={t('apps.testText', 'Tries each rule on the rows of the app, and changes nothing.')}
      status={test.isError || checks.some(({ status }) => status === 'fail') ? 'error' : statusOf(true, isDone)}
    >
      <span>
        <Button loading={test.isPending} onClick={() => test.mutate()}>
          {isDone ? t('apps.testAgain', 'Test again') : t('apps.testNow', 'Test')}
        </Button>
      </span>
      {checks.length > 0 && (
        <ul className="max-h-80 divide-y overflow-y-auto border-y">
          {checks.map(({ name, status, message }) => (
            <li key={name} className="flex flex-wrap items-center gap-x-3 py-1.5">
              <span className="min-w-0 flex-1 wrap-anywhere">
                {name}
                {message && <span className="block text-xs text-red-text">{message}</span>}
              </span>
              <StatusBadge status={status} {...badges[status]} />
            </li>
          ))}
        </ul>
      )}
    </WorkStep>
  )
}
