/*
 * Asks a backend function to compare phone numbers and shows the three lists it answers with. One
 * mutation serves both actions, so the lists come from the latest answer, whether that was a
 * comparison or a repair. The button for mending appears once an answer names something it can act
 * on.
 */
import { useMutation } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'

/** What the account and the database say differently. Nothing is changed before it was read. */
export function AccountComparison() {
  const { t } = useTranslation('admin')
  const reconcile = useMutation({
    mutationFn: (action: 'compare' | 'mend') => callFunction('admin-phone-reconcile', { action }),
    meta: { failureTitle: t('phone:reconcileError', 'Reconcile error') },
  })
  // As both buttons share the mutation, variables is what tells which of the two actions is
  // running.
  const { data: found, isPending, variables } = reconcile
  // A list that the answer leaves out is undefined here and is shown as None. The labels double as
  // React keys, so they must differ.
  const parts = [
    { label: t('phones.missing', 'In workspaces, but not in the account'), numbers: found?.missingInAccount },
    { label: t('phones.elsewhere', 'Their calls go elsewhere'), numbers: found?.elsewhere },
    { label: t('phones.unused', 'Paid for, but nobody has them'), numbers: found?.unused },
  ]
  // Unused numbers alone do not count: two unused, none missing and none elsewhere give false.
  // Before the first answer it is false as well.
  const canMend = Boolean(found?.missingInAccount?.length || found?.elsewhere?.length)
  return (
    <FormSection
      columns={1}
      title={t('phones.compare', 'Compare with the account')}
      text={t('phones.compareText', 'Finds numbers that are on one side only')}
    >
      {found && (
        <dl className="grid gap-3 text-sm">
          {parts.map(({ label, numbers = [] }) => (
            <div key={label}>
              <dt className="text-muted-foreground">{label}</dt>
              <dd className="tnum">{numbers.length > 0 ? numbers.join(', ') : t('phones.nothing', 'None')}</dd>
            </div>
          ))}
        </dl>
      )}
      <div className="flex gap-2">
        <Button loading={isPending && variables === 'compare'} onClick={() => reconcile.mutate('compare')}>
          {t('phones.look', 'Compare')}
        </Button>
        {canMend && (
          <Button loading={isPending && variables === 'mend'} onClick={() => reconcile.mutate('mend')}>
            {t('phones.mend', 'Switch off missing numbers, and route calls here')}
          </Button>
        )}
      </div>
    </FormSection>
  )
}
