import { useMutation, useQueryClient } from '@tanstack/react-query'
import { CircleCheck, FileText } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { backendClient } from '~/packages/db/backendClient'
import { requireChanged } from '~/shared/records/requireChanged'
import { useCaller } from '~/shared/records/useCaller'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { Button } from '~/shared/ui/Button'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import type { SuperRegistration } from './superData'

const steps = ['organisation', 'authoriser', 'bank', 'bank_verify', 'finish'] as const
const fieldsOf = {
  organisation: ['business_number', 'legal_name'],
  authoriser: ['authoriser_name', 'authoriser_email', 'authoriser_mobile_country', 'authoriser_mobile'],
  bank: ['bank_account_name', 'bank_branch_code', 'bank_account_number'],
  bank_verify: [],
  finish: [],
} as const

/** Names the company, the person who allows payments and the account, one step after the other. Each step is kept. */
export function RegisterSuper({ registration, onClose }: { registration?: SuperRegistration; onClose: () => void }) {
  const { t } = useTranslation('payroll')
  const caller = useCaller()
  const queryClient = useQueryClient()
  const [place, setPlace] = useState(0)
  const [viewed, setViewed] = useState(registration?.viewed_documents ?? [])
  const [opened, setOpened] = useState<string>()
  const step = steps[place] ?? 'finish'
  const required = t('register.required', 'Fill this in')
  const form = useForm(
    () => ({
      business_number: registration?.business_number ?? '',
      legal_name: registration?.legal_name ?? '',
      authoriser_name: registration?.authoriser_name ?? '',
      authoriser_email: registration?.authoriser_email ?? '',
      authoriser_mobile_country: registration?.authoriser_mobile_country ?? '+61',
      authoriser_mobile: registration?.authoriser_mobile ?? '',
      bank_account_name: registration?.bank_account_name ?? '',
      bank_branch_code: registration?.bank_branch_code ?? '',
      bank_account_number: registration?.bank_account_number ?? '',
    }),
    (typed) =>
      Object.fromEntries(
        Object.entries(typed).map(([name, value]) => [
          name,
          name !== 'authoriser_mobile' && name !== 'authoriser_mobile_country' && !value.trim() && required,
        ]),
      ),
  )
  const { field, values } = form
  const declaration = t(
    'register.declaration',
    'I am authorized to act for this company, and what is entered here is correct.',
  )
  const documents = {
    payments: [
      t('register.payments', 'How payments are made'),
      t(
        'register.paymentsText',
        'Contributions are put together here. You send the money from your bank by the due date. The company remains responsible for it.',
      ),
    ],
    authority: [
      t('register.authority', 'Who approves payments'),
      t(
        'register.authorityText',
        'The person named here gets a code for each payment, and approves it with that code. Nobody else should know it.',
      ),
    ],
  }
  const save = useMutation({
    mutationFn: async () => {
      const { workspaceId } = caller()
      const written = writtenValues(values)
      const own = Object.fromEntries(fieldsOf[step].map((name) => [name, written[name]]))
      const row = { ...own, viewed_documents: viewed, workspace_id: workspaceId }
      const sent = backendClient.from('super_payment_registrations').upsert(row, { onConflict: 'workspace_id' })
      requireChanged((await sent.select('id').throwOnError()).data)
      if (step !== 'finish') return
      const wish = { p_workspace_id: workspaceId, p_declaration: declaration }
      await backendClient.rpc('declare_super_registration', wish).throwOnError()
    },
    onSuccess: async () => {
      await queryClient.invalidateQueries({ queryKey: ['super_payment_registrations'] })
      if (step === 'finish') onClose()
      else setPlace(place + 1)
    },
    meta: { failureTitle: t('register.failed', 'The registration could not be saved') },
  })
  const next = () => {
    if (step === 'bank_verify') return setPlace(place + 1)
    const own = fieldsOf[step]
    if (own.length === 0 || form.check(...own)) save.mutate()
  }
  return (
    <Dialog
      title={t('register.title', 'Register for superannuation payments')}
      text={t('register.step', 'Step {{step}} of {{count}}', { step: place + 1, count: steps.length })}
      onClose={onClose}
      action={{
        label: step === 'finish' ? t('register.declare', 'Declare and finish') : t('register.next', 'Next'),
        loading: save.isPending,
        onClick: next,
      }}
      footer={place > 0 && <Button onClick={() => setPlace(place - 1)}>{t('register.back', 'Back')}</Button>}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        {step === 'organisation' && (
          <>
            <TextField {...field('business_number')} required label="ABN" />
            <TextField {...field('legal_name')} required label={t('register.legalName', 'Legal name')} />
          </>
        )}
        {step === 'authoriser' && (
          <>
            <TextField {...field('authoriser_name')} required label={t('register.name', 'Who approves payments')} />
            <TextField {...field('authoriser_email')} required type="email" label={t('register.email', 'Email')} />
            <TextField {...field('authoriser_mobile_country')} label={t('register.country', 'Country code')} />
            <TextField {...field('authoriser_mobile')} type="tel" label={t('register.mobile', 'Mobile')} />
          </>
        )}
        {step === 'bank' && (
          <>
            <TextField {...field('bank_account_name')} required label={t('account.name', 'Account name')} />
            <TextField {...field('bank_branch_code')} required label="BSB" />
            <TextField {...field('bank_account_number')} required label={t('account.number', 'Account number')} />
          </>
        )}
        {step === 'bank_verify' && (
          <p className="text-sm sm:col-span-2">
            {t('register.verify', 'Is this the account? {{name}}, BSB {{bsb}}, number {{number}}', {
              name: values.bank_account_name,
              bsb: values.bank_branch_code,
              number: values.bank_account_number,
            })}
          </p>
        )}
        {step === 'finish' && (
          <div className="grid gap-3 text-sm sm:col-span-2">
            {Object.entries(documents).map(([id, [title, content]]) => (
              <div key={id} className="rounded-md border px-3 py-2.5">
                <button
                  type="button"
                  aria-expanded={opened === id}
                  className="flex w-full items-center gap-2 text-start font-medium"
                  onClick={() => {
                    setOpened(opened === id ? undefined : id)
                    if (!viewed.includes(id)) setViewed([...viewed, id])
                  }}
                >
                  {viewed.includes(id) ? <CircleCheck size={16} aria-hidden /> : <FileText size={16} aria-hidden />}
                  {title}
                </button>
                {opened === id && <p className="mt-2 text-muted-foreground">{content}</p>}
              </div>
            ))}
            <p>{declaration}</p>
          </div>
        )}
      </div>
    </Dialog>
  )
}
