/*
 * Asks the backend to deploy one function to the regions an operator ticks. The regions come from
 * `regionsQuery`, the ticks and the reason live in local state, and the mutation sends all of it
 * in one call. The answer may report a partial result, which is told as an error toast although
 * the call itself went through.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { tellAttempts } from '~/modules/operators/functions/regions/regions'
import { regionsQuery } from '~/modules/operators/functions/regions/regionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { callFunction } from '~/packages/db/callFunction'
import { Checkbox } from '~/shared/ui/Checkbox'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { showToast } from '~/shared/ui/showToast'
import { TextField } from '~/shared/ui/TextField'

/** Has other regions run what answers here. */
export function PushDialog({ slug, onClose }: { slug: string; onClose: () => void }) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  const regions = useQuery(regionsQuery())
  // Holds region codes in the order they were ticked. With none ticked the push button is
  // disabled, so an empty list is not sent from here.
  const [chosen, setChosen] = useState<string[]>([])
  const [reason, setReason] = useState('')
  const push = useMutation({
    // Takes no arguments: it reads the ticks and the reason as they stand when the button is
    // pressed. The reason may be left empty.
    mutationFn: () => callFunction('edge-function-regional-deploy', { function_slug: slug, regions: chosen, reason }),
    meta: { failureTitle: t('regions.pushNotSent', 'Deploy failed: {{name}}', { name: slug }) },
    // Runs whenever the call was answered, even with `success` false. A call that fails outright
    // does not get here, so the dialog stays open with its ticks. An answer without `attempts`
    // counts as an empty list.
    onSuccess: ({ success, attempts = [] }) => {
      const text = tellAttempts(attempts, t)
      showToast(
        success
          ? { title: t('regions.pushed', 'Pushed {{name}}', { name: slug }), text }
          : { kind: 'error', title: t('regions.partly', 'Partial deploy: {{name}}', { name: slug }), text },
      )
      // Closes without waiting for the refresh below, after a partial deploy as well; the toast
      // then carries the outcome of the attempts.
      onClose()
      // These are key prefixes, not whole keys, so data of other functions is marked stale along
      // with this one. Returning the promise keeps the mutation pending until the refreshes are
      // done.
      return Promise.all(
        ['platform-regions', 'edge-function-registry', 'edge-function-audit'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list] }),
        ),
      )
    },
  })
  return (
    <Dialog
      size="sm"
      title={t('regions.pushTitle', 'Push {{name}} to regions', { name: slug })}
      text={t('regions.pushText', 'They then run the same version as this one.')}
      onClose={onClose}
      action={{
        label: t('regions.push', 'Push'),
        disabled: chosen.length === 0,
        loading: push.isPending,
        // Wrapped so that the click event is not passed to the mutation as its variables.
        onClick: () => push.mutate(),
      }}
    >
      <QueryView
        query={regions}
        size="inline"
        empty={<p className="text-sm text-muted-foreground">{t('regions.none', 'No region has been asked yet')}</p>}
      >
        {(known) => (
          <div className="grid gap-3">
            {known.map(({ code, display_name }) => (
              <Checkbox
                key={code}
                label={`${code.toUpperCase()} · ${display_name}`}
                value={chosen.includes(code)}
                onChange={(isOn) =>
                  setChosen((before) => (isOn ? [...before, code] : before.filter((one) => one !== code)))
                }
              />
            ))}
            <TextField label={t('regions.reason', 'Reason')} value={reason} onChange={setReason} />
          </div>
        )}
      </QueryView>
    </Dialog>
  )
}
