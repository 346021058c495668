import { comma } from '~/packages/core/languages/comma'
import { useMutation, useQuery, useQueryClient } from '@tanstack/react-query'
import { useState } from 'react'
import { payTexts, type Employee } from '~/shared/people/employee'
import { countryOptions } from '~/packages/core/countries'
import { addressLines } from '~/packages/core/people/addressLines'
import { isEmail } from '~/packages/core/people/isEmail'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useUserId } from '~/packages/core/identity/useUserId'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import type { AnswerOf } from '~/packages/db/answerOf'
import { backendClient } from '~/packages/db/backendClient'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { AddressOrder } from '~/shared/people/AddressOrder'
import { PhoneField } from '~/shared/people/PhoneField'
import { Button } from '~/shared/ui/Button'
import { Card } from '~/shared/ui/Card'
import { Combobox } from '~/shared/ui/Combobox'
import { DatePicker } from '~/shared/ui/DatePicker'
import { writeDay } from '~/shared/ui/days'
import { Dialog } from '~/shared/ui/Dialog'
import { writeExactly } from '~/shared/ui/money'
import { Property } from '~/shared/ui/Property'
import { PropertyList } from '~/shared/ui/PropertyList'
import { TextField } from '~/shared/ui/TextField'
import { ownRecordQuery } from '~/modules/people/services/ownRecord'
import { ownDetailsQuery } from './ownRecord'

/** What HR has of the person, and the way to correct it. Where HR has asked, one click says that all of it is right. */
export function OwnDetails() {
  const { t, i18n } = useTranslation('leave')
  const userId = useUserId()
  const { data } = useQuery(ownRecordQuery(useWorkspaceId(), userId))
  const { data: kept } = useQuery(ownDetailsQuery(userId))
  const [isEditing, setEditing] = useState(false)
  const review = useReview()
  const me = data?.[0]
  if (!me || !kept) return null
  const own = kept[0]
  const isAsked = me.profile_update_requested_at && !me.profile_update_completed_at
  const paid = payTexts[me.salary_frequency ?? 'annual']
  const lines: [string, string | null | undefined][] = [
    [t('own.name', 'Full name'), me.legal_name],
    [t('own.birthday', 'Date of birth'), own?.date_of_birth && writeDay(own.date_of_birth, i18n.language)],
    [t('own.job', 'Job'), [me.job_title, me.department].filter(Boolean).join(comma())],
    [t('own.email', 'Work email'), me.email],
    [t('own.personalEmail', 'Private email'), own?.personal_email],
    [t('own.phone', 'Phone'), me.phone],
    [t('own.address', 'Address'), addressLines(me, i18n.language).join('\n')],
    [
      t('own.inEmergency', 'Emergency'),
      [me.emergency_contact_name, own?.emergency_contact_relation, me.emergency_contact_phone]
        .filter(Boolean)
        .join(comma()),
    ],
    [
      t('own.pay', 'Pay'),
      me.salary_amount && paid
        ? t(paid.key, paid.english, {
            amount: writeExactly(me.salary_amount, me.salary_currency ?? 'USD', i18n.language),
          })
        : null,
    ],
  ]
  return (
    <Card
      title={t('own.title', 'My details')}
      actions={
        <Button size="sm" variant="ghost" onClick={() => setEditing(true)}>
          {t('own.edit', 'Edit')}
        </Button>
      }
    >
      {isAsked && (
        <div className="mx-4 mb-3 flex flex-wrap items-center gap-3 rounded-md bg-amber-soft px-3 py-2.5 text-sm text-amber-text">
          <span className="flex-1">{t('own.asked', 'Are these details still right?')}</span>
          <Button size="sm" loading={review.isPending} onClick={() => review.mutate({})}>
            {t('own.confirm', 'Yes, all right')}
          </Button>
        </div>
      )}
      <div className="px-4 pb-4">
        <PropertyList showsEmpty>
          {lines.map(([label, value]) => (
            <Property
              key={label}
              label={label}
              value={value}
              show={(words) => words && <span className="whitespace-pre-line">{words}</span>}
            />
          ))}
        </PropertyList>
      </div>
      {isEditing && <EditOwnDetails me={me} own={own} onClose={() => setEditing(false)} />}
    </Card>
  )
}

function useReview() {
  const { t } = useTranslation('leave')
  const queryClient = useQueryClient()
  const p_workspace_id = useWorkspaceId()
  return useMutation({
    mutationFn: async (p_details: Record<string, string | null>) => {
      await backendClient.rpc('update_my_details', { p_workspace_id, p_details }).throwOnError()
    },
    onSuccess: () =>
      Promise.all(
        ['my-employee-record', 'hr-profiles'].map((list) => queryClient.invalidateQueries({ queryKey: [list] })),
      ),
    meta: { failureTitle: t('own.notSaved', 'Your details could not be saved') },
  })
}

type EditProps = { me: Employee; own: AnswerOf<typeof ownDetailsQuery>[number] | undefined; onClose: () => void }

function EditOwnDetails({ me, own, onClose }: EditProps) {
  const { t, i18n } = useTranslation('leave')
  const review = useReview()
  // Whoever begins at another company need not type it all again.
  const known = (name: keyof NonNullable<typeof own> & keyof Employee) => String(me[name] ?? own?.[name] ?? '')
  const form = useForm(
    {
      full_name: me.legal_name,
      date_of_birth: own?.date_of_birth ?? null,
      personal_email: own?.personal_email ?? '',
      phone: known('phone'),
      address_line_1: known('address_line_1'),
      address_line_2: known('address_line_2'),
      postal_code: known('postal_code'),
      city: known('city'),
      state: known('state'),
      country: me.country ?? own?.country ?? null,
      emergency_contact_name: known('emergency_contact_name'),
      emergency_contact_relation: own?.emergency_contact_relation ?? '',
      emergency_contact_phone: known('emergency_contact_phone'),
    },
    ({ full_name, personal_email }) => ({
      full_name: !full_name.trim() && t('own.required', 'This field is required'),
      personal_email:
        personal_email.trim() && !isEmail(personal_email.trim()) && t('own.noEmail', 'Enter an email address'),
    }),
  )
  const { values, field } = form
  return (
    <Dialog
      title={t('own.title', 'My details')}
      text={t('own.others', 'Only HR can change the rest')}
      onClose={onClose}
      action={{
        label: t('common:saveChanges', 'Save changes'),
        loading: review.isPending,
        onClick: () => form.check() && review.mutate(writtenValues(values), { onSuccess: onClose }),
      }}
    >
      <div className="grid gap-4 sm:grid-cols-2">
        <TextField {...field('full_name')} required label={t('own.name', 'Full name')} />
        <DatePicker {...field('date_of_birth')} label={t('own.birthday', 'Date of birth')} />
        <TextField {...field('personal_email')} type="email" label={t('own.personalEmail', 'Private email')} />
        <PhoneField {...field('phone')} countryCode={form.values.country} label={t('own.phone', 'Phone')} />
        <AddressOrder
          country={form.values.country}
          street={
            <>
              <TextField {...field('address_line_1')} label={t('own.street', 'Street')} />
              <TextField {...field('address_line_2')} label={t('own.street2', 'Second line')} />
            </>
          }
          postcode={<TextField {...field('postal_code')} label={t('own.postalCode', 'Postcode')} />}
          city={<TextField {...field('city')} label={t('own.city', 'City')} />}
          state={<TextField {...field('state')} label={t('own.state', 'State or region')} />}
        />
        <Combobox {...field('country')} label={t('own.country', 'Country')} options={countryOptions(i18n.language)} />
        <span className="max-sm:hidden" />
        <TextField {...field('emergency_contact_name')} label={t('own.emergency', 'Emergency contact')} />
        <TextField {...field('emergency_contact_relation')} label={t('own.relation', 'Relationship to you')} />
        <PhoneField
          {...field('emergency_contact_phone')}
          countryCode={form.values.country}
          label={t('own.emergencyPhone', 'Their phone')}
        />
      </div>
    </Dialog>
  )
}
