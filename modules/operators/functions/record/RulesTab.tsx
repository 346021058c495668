/*
 * Shows and saves the rules of one function: its owners, how many failed calls a day count as a
 * risk, and whether rollbacks need approval. `RulesTab` loads the stored row or falls back to
 * `usual`, and `RulesForm` edits a copy of it. Saving writes the row and invalidates the policy
 * and the events, after which the form can start again from what was stored.
 */
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { operatorsQuery, policyQuery } from '~/modules/operators/functions/functionsData'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { useForm } from '~/shared/records/useForm'
import { Checkbox } from '~/shared/ui/Checkbox'
import { MultiSelect } from '~/shared/ui/MultiSelect'
import { NumberField } from '~/shared/ui/NumberField'
import { QueryView } from '~/shared/ui/QueryView'
import { SaveBar } from '~/shared/ui/SaveBar'
import { showToast } from '~/shared/ui/showToast'

type Policy = { owner_ids: string[]; most_failures: number | null; needs_approval: boolean }
/**
 * Stands in for a function that has no stored policy yet. Showing it writes nothing; a row is
 * created by the first save.
 */
const usual: Policy = { owner_ids: [], most_failures: 20, needs_approval: false }

/** Who looks after a function, and what holds for it. */
export function RulesTab({ recordId }: { recordId: string }) {
  // The form below is keyed by `updated_at`, so a stored row with a new time mounts it afresh.
  // Without that, it would go on comparing with old values.
  const { t } = useTranslation('rollout')
  return (
    <QueryView query={useQuery(policyQuery(recordId))} errorTitle={t('rules.failed', 'The rules could not be loaded')}>
      {([stored]) => <RulesForm key={stored?.updated_at ?? ''} slug={recordId} stored={stored ?? usual} />}
    </QueryView>
  )
}

function useSaveEdgeFunctionPolicy(slug: string) {
  const { t } = useTranslation('rollout')
  const queryClient = useQueryClient()
  return useMutation({
    mutationFn: async ({ owner_ids, needs_approval, most_failures }: Policy) => {
      // Repeats the usual limit of 20 for null, which the type allows. The form refuses an empty
      // number before it gets this far.
      const row = { function_slug: slug, owner_ids, needs_approval, most_failures: most_failures ?? 20 }
      // One row per function: the first save inserts it and later ones overwrite it. Without
      // `throwOnError` a refused write would resolve normally and be announced as saved.
      await backendClient.from('edge_function_policies').upsert(row, { onConflict: 'function_slug' }).throwOnError()
    },
    meta: { failureTitle: t('rules.notSaved', 'The rules could not be saved') },
    onSuccess: async () => {
      showToast({ title: t('rules.saved', 'Rules saved') })
      // Awaited, so the save button keeps loading until both refreshes are through. The slug in
      // the key limits them to this function.
      await Promise.all(
        ['edge-function-policy', 'edge-function-audit'].map((list) =>
          queryClient.invalidateQueries({ queryKey: [list, slug] }),
        ),
      )
    },
  })
}

function RulesForm({ slug, stored }: { slug: string; stored: Policy }) {
  const { t } = useTranslation('rollout')
  // Empty until the operators have loaded, so the form can be used before their names are there.
  const { data: operators = [] } = useQuery(operatorsQuery)
  // Picks out the three editable fields, since a stored row also carries others such as
  // `updated_at`. The change test below compares JSON text, which depends on the order of these
  // fields and of the owner ids.
  const start: Policy = {
    owner_ids: stored.owner_ids,
    most_failures: stored.most_failures,
    needs_approval: stored.needs_approval,
  }
  // Catches both null and 0, as either is falsy. A valid number gives `false`, which stands for no
  // message.
  const form = useForm(start, ({ most_failures }) => ({
    most_failures: !most_failures && t('rules.noNumber', 'Enter at least 1'),
  }))
  const save = useSaveEdgeFunctionPolicy(slug)
  // Falls back from name to email to bare id, so an operator without a profile can still be
  // chosen.
  const people = operators.map(({ user_id, person }) => ({
    value: user_id,
    label: person?.display_name ?? person?.email ?? user_id,
  }))
  return (
    <div className="mx-auto grid max-w-read gap-5 px-4 py-6 md:px-6">
      <MultiSelect label={t('rules.owners', 'Who looks after it')} options={people} {...form.field('owner_ids')} />
      <NumberField
        label={t('rules.failures', 'Failed calls a day that count as a risk')}
        decimals={0}
        min={1}
        {...form.field('most_failures')}
      />
      <Checkbox
        label={t('rules.approval', 'A second operator approves rollbacks')}
        value={form.values.needs_approval}
        onChange={(needs_approval) => form.change({ needs_approval })}
      />
      <SaveBar
        isChanged={JSON.stringify(form.values) !== JSON.stringify(start)}
        loading={save.isPending}
        onDiscard={form.reset}
        onSave={() => form.check() && save.mutate(form.values)}
      />
    </div>
  )
}
