/*
 * Takes a wish in plain words and passes it with the policy to the rewrite mutation of
 * usePolicyChanges. The dialog itself handles no new text: it closes on success, and the mutation
 * does the rest.
 */
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Dialog } from '~/shared/ui/Dialog'
import { Textarea } from '~/shared/ui/Textarea'
import type { Policy } from './policiesData'
import { usePolicyChanges } from './usePolicies'

/** Has an AI change one policy as asked. The text before stays among its versions. */
export function RewriteDialog({ policy, onClose }: { policy: Policy; onClose: () => void }) {
  const { t } = useTranslation('policies')
  const { rewrite } = usePolicyChanges()
  // Kept exactly as typed; trimming happens only for the check and for sending. A wish of nothing
  // but spaces leaves the action disabled.
  const [wish, setWish] = useState('')
  return (
    <Dialog
      title={t('ai.rewriteTitle', 'Rewrite “{{name}}”', { name: policy.title })}
      text={t('ai.rewriteText', 'The current text stays among the versions.')}
      onClose={onClose}
      action={{
        label: t('ai.rewriteAction', 'Rewrite policy'),
        loading: rewrite.isPending,
        disabled: !wish.trim(),
        // Closing hangs on success, so after a failure the dialog stays open with the wish still
        // in it and can be tried again.
        onClick: () => rewrite.mutate({ policy, wish: wish.trim() }, { onSuccess: onClose }),
      }}
    >
      <Textarea
        rows={4}
        label={t('ai.wish', 'What should change?')}
        placeholder={t('ai.wishExample', 'Add what holds for people who work from home')}
        value={wish}
        onChange={setWish}
      />
    </Dialog>
  )
}
