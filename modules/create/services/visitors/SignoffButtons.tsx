import { Check, PencilLine } from 'lucide-react'
import { Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { Button } from '~/shared/ui/Button'
import type { ShareAccess, SharedDesign } from '~/shared/sharing/openShare'
import type { SignoffWords } from './SignoffDialog'
import { useSharedDesignSignoff, type Signoff, type SignoffStatus } from './useSharedDesignSignoff'
import type { ViewerIdentity } from './useViewerIdentity'

const SignoffDialog = lazyPart(() => import('./SignoffDialog').then((file) => file.SignoffDialog))

type Props = {
  design: SharedDesign
  access: ShareAccess
  identity: ViewerIdentity
  onName: (name: string) => void
}

/** Approves the whole design or asks for changes. Whoever has decided reads so, and may decide anew. */
export function SignoffButtons({ design, access, identity, onName }: Props) {
  const { t } = useTranslation('sharing')
  const { signoff, submit, isSubmitting, hasFailed } = useSharedDesignSignoff(access)
  const [status, setStatus] = useState<SignoffStatus>()
  const send = (words: SignoffWords) => {
    const named = { ...identity, name: words.name.trim() || identity.name }
    void submit({ status: words.status, note: words.note, identity: named }).then(
      () => {
        if (identity.isAnonymous) onName(named.name)
        setStatus(undefined)
      },
      // The dialog says it, and keeps the words.
      () => undefined,
    )
  }

  return (
    <>
      {signoff ? (
        <Given
          signoff={signoff}
          onChange={() => setStatus(signoff.status === 'approved' ? 'changes_requested' : 'approved')}
        />
      ) : (
        <div className="grid grid-cols-2 gap-2 md:flex">
          <Button icon={PencilLine} onClick={() => setStatus('changes_requested')}>
            {t('signoff.askForChanges', 'Ask for changes')}
          </Button>
          <Button variant="primary" icon={Check} onClick={() => setStatus('approved')}>
            {t('signoff.approve', 'Approve')}
          </Button>
        </div>
      )}
      <Suspense>
        {status && (
          <SignoffDialog
            designName={design.name}
            status={status}
            name={identity.name}
            asksName={identity.isAnonymous}
            isSending={isSubmitting}
            hasFailed={hasFailed}
            onSend={send}
            onClose={() => setStatus(undefined)}
          />
        )}
      </Suspense>
    </>
  )
}

function Given({ signoff, onChange }: { signoff: Signoff; onChange: () => void }) {
  const { t } = useTranslation('sharing')
  const isApproved = signoff.status === 'approved'
  const Icon = isApproved ? Check : PencilLine
  return (
    <p className="flex min-h-8 items-center justify-center gap-2 text-sm">
      <Icon size={16} className={isApproved ? 'text-green-text' : 'text-amber-text'} aria-hidden />
      {isApproved ? t('signoff.youApproved', 'You approved this') : t('signoff.youAsked', 'You asked for changes')}
      <Button size="sm" variant="ghost" onClick={onChange}>
        {isApproved ? t('signoff.askForChanges', 'Ask for changes') : t('signoff.approve', 'Approve')}
      </Button>
    </p>
  )
}
