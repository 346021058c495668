import { useMutation } from '@tanstack/react-query'
import { useRef, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { reasonOf } from '~/shared/notices/reasonOf'
import type { LinkAccess } from '~/shared/sharing/LinkDoor'
import { Dialog } from '~/shared/ui/Dialog'
import { showToast } from '~/shared/ui/showToast'
import { Tabs } from '~/shared/ui/Tabs'
import { TextField } from '~/shared/ui/TextField'
import { askProposal, type Answered, type OpenedProposal } from './openedProposal'
import { SignaturePad, type SignatureHandle } from '~/shared/signing/SignaturePad'

/** What is told last takes the place of what was told before. */
const toastId = 'signature'

type Props = { access: LinkAccess; proposal: OpenedProposal; onSigned: () => void; onClose: () => void }

/** Accepts a proposal with a signature, drawn or typed. */
export function SignDialog({ access, proposal, onSigned, onClose }: Props) {
  const { t } = useTranslation('offer')
  const pad = useRef<SignatureHandle>(null)
  const [name, setName] = useState(proposal.signer?.name ?? proposal.addressee ?? '')
  const [title, setTitle] = useState('')
  const [mode, setMode] = useState<'draw' | 'type'>('draw')
  const [typed, setTyped] = useState('')
  const [problem, setProblem] = useState<'name' | 'signature'>()
  const failed = t('signFailed', 'Failed to submit signature')
  const sign = useMutation({
    mutationFn: async (signature_data: string) => {
      const answer = await askProposal<Answered>(access, 'sign', {
        version: proposal.version,
        signer: new URLSearchParams(location.search).get('signer'),
        signer_name: name,
        signer_title: title || null,
        signature_type: mode,
        signature_data,
        verification_token_id: proposal.verification_token_id,
      })
      if (!answer.success) throw new Error(t('notSigned', 'Failed to sign proposal'))
    },
    onSuccess: () => {
      showToast({ id: toastId, title: t('accepted', 'Proposal accepted successfully!') })
      onSigned()
    },
    onError: (error) => {
      console.error('Error signing proposal:', error)
      showToast({ id: toastId, kind: 'error', title: reasonOf(error) || failed })
    },
    meta: { tellsFailure: true },
  })
  const submit = () => {
    if (!name.trim()) return setProblem('name')
    const signature = mode === 'draw' ? pad.current?.read() : typed.trim() && typed
    setProblem(signature ? undefined : 'signature')
    if (signature) sign.mutate(signature)
  }
  return (
    <Dialog
      title={t('acceptTitle', 'Accept this proposal')}
      text={t('acceptText', 'Your signature makes it binding for both sides.')}
      action={{ label: t('acceptAndSign', 'Accept and sign'), loading: sign.isPending, onClick: submit }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <div className="grid gap-4 sm:grid-cols-2">
          <TextField
            required
            label={t('name', 'Your name')}
            autoComplete="name"
            value={name}
            onChange={setName}
            problem={problem === 'name' && !name.trim() ? t('enterName', 'Please enter your name') : undefined}
          />
          <TextField
            label={t('jobTitle', 'Your role')}
            autoComplete="organization-title"
            value={title}
            onChange={setTitle}
          />
        </div>
        <Tabs
          variant="segmented"
          label={t('signature', 'Signature')}
          value={mode}
          onChange={(next) => {
            setMode(next)
            setProblem(undefined)
            if (next === 'type') setTyped((before) => before || name)
          }}
          tabs={[
            { value: 'draw', label: t('draw', 'Draw') },
            { value: 'type', label: t('type', 'Type') },
          ]}
        />
        {mode === 'draw' ? (
          <SignaturePad
            ref={pad}
            problem={problem === 'signature' ? t('drawSignature', 'Please draw your signature') : undefined}
          />
        ) : (
          <TextField
            hideLabel
            size="lg"
            label={t('signature', 'Signature')}
            placeholder={t('typeName', 'Type your name')}
            autoComplete="off"
            value={typed}
            onChange={setTyped}
            problem={
              problem === 'signature' && !typed.trim() ? t('typeSignature', 'Please type your signature') : undefined
            }
          />
        )}
      </div>
    </Dialog>
  )
}
