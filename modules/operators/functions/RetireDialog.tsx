/*
 * Asks before a function is retired and shows how much it is used. The figures have to be loaded
 * before the button works, and a function in use needs a ticked checkbox as well. The reason sent
 * with the request is made from the same figures that the operator sees.
 */
import { useQuery } from '@tanstack/react-query'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { Moment } from '~/shared/ui/Moment'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { isInUse, retiringReason } from './functions'
import { usageQuery } from './functionsData'
import { useDeprecateEdgeFunction } from './useFunctionActions'

/** Retires a function, after a look at who uses it. Without that nobody can say that it is unused, so that it stays. */
export function RetireDialog({ slug, onClose }: { slug: string; onClose: () => void }) {
  const { t, i18n } = useTranslation('rollout')
  const usage = useQuery(usageQuery(slug))
  const retire = useDeprecateEdgeFunction()
  // Starts unticked at each opening, since the parent mounts the dialog anew for a chosen slug.
  const [isForced, setForced] = useState(false)
  // Taken out of the query because the button and confirm need it outside the QueryView, which
  // hands the figures to its children alone.
  const { data } = usage
  const confirm = () => {
    // The button is already disabled without figures. This check also tells TypeScript that they
    // are there below.
    if (!data) return
    // Fixed before the request goes out, so that the toast tells what was decided here even if the
    // figures are fetched again meanwhile.
    const isUsed = isInUse(data)
    // The button stays enabled without the tick, so that pressing it explains what is missing. The
    // dialog stays open and nothing is sent.
    if (isUsed && !isForced) {
      showToast({
        kind: 'error',
        title: t('functions.inUse', 'Confirm the override checkbox — this function is still in use.'),
      })
      return
    }
    retire.mutate(
      { functionSlug: slug, reason: retiringReason(data) },
      {
        // Runs on success alone, so a failure leaves the dialog open for another try. As a
        // callback of this one mutate call it is skipped if the dialog is unmounted before the
        // answer arrives.
        onSuccess: () => {
          showToast({
            title: isUsed
              ? t('functions.forced', '{{name}} force-deprecated (override recorded)', { name: slug })
              : t('functions.retired', '{{name}} moved to deprecated archive', { name: slug }),
          })
          onClose()
        },
      },
    )
  }
  const write = (number: number) => number.toLocaleString(i18n.language)
  return (
    <Dialog
      size="sm"
      title={t('functions.retireAsk', 'Switch off {{name}} for good?', { name: slug })}
      text={t('functions.retireText', 'Calls are refused from then on. It can be restored at any time.')}
      onClose={onClose}
      action={{
        label: t('functions.retire', 'Retire'),
        danger: true,
        disabled: !data,
        loading: retire.isPending,
        onClick: confirm,
      }}
    >
      <QueryView
        query={usage}
        size="inline"
        errorTitle={t('functions.noUsage', 'How much it is used could not be read')}
      >
        {(known) => (
          <div className="grid gap-4">
            <dl className="grid grid-cols-[auto_1fr] gap-x-4 gap-y-1 text-sm">
              <dt className="text-muted-foreground">{t('functions.callersHere', 'Files that call it')}</dt>
              <dd className="tnum text-end">{write(known.callers)}</dd>
              <dt className="text-muted-foreground">{t('functions.week', 'Calls in 7 days')}</dt>
              <dd className="tnum text-end">{write(known.invocations7d)}</dd>
              <dt className="text-muted-foreground">{t('functions.month', 'Calls in 30 days')}</dt>
              <dd className="tnum text-end">{write(known.invocations30d)}</dd>
              {known.lastInvokedAt && (
                <>
                  <dt className="text-muted-foreground">{t('functions.lastCall', 'Last call')}</dt>
                  <dd className="text-end">
                    <Moment value={known.lastInvokedAt} />
                  </dd>
                </>
              )}
            </dl>
            {isInUse(known) && (
              <Checkbox
                label={t('functions.override', 'Retire it although it is in use')}
                value={isForced}
                onChange={setForced}
              />
            )}
          </div>
        )}
      </QueryView>
    </Dialog>
  )
}
