import { useTranslation } from '~/packages/core/languages/useTranslation'
import { isEmail } from '~/packages/core/people/isEmail'
import { CreateDialog } from '~/shared/records/CreateDialog'
import { useForm, writtenValues } from '~/shared/records/useForm'
import { PhoneField } from '~/shared/people/PhoneField'
import { TextField } from '~/shared/ui/TextField'
import { showToast } from '~/shared/ui/showToast'
import { GroupsField } from './GroupsField'
import type { useMailContactChanges } from './useMailContactChanges'

type Props = {
  groups: string[]
  add: ReturnType<typeof useMailContactChanges>['add']
  onClose: () => void
}

const empty = { email: '', name: '', company: '', job_title: '', phone: '', groups: [] as string[] }

export function NewMailContactDialog({ groups, add, onClose }: Props) {
  const { t } = useTranslation('addressBook')
  const form = useForm(empty, ({ email }) => ({ email: !isEmail(email) && t('noEmail', 'Enter an email address') }))
  const { values, field } = form
  const create = async (id: string) => {
    const { name, ...written } = writtenValues(values)
    const added = await add.mutateAsync([{ ...written, id, email: values.email, name: name ?? '' }])
    if (added.length === 0) {
      showToast({ kind: 'info', title: t('isKnown', '{{email}} is in your contacts already', { email: values.email }) })
    }
  }
  return (
    <CreateDialog
      title={t('newTitle', 'New Contact')}
      action={t('create', 'Create contact')}
      form={form}
      onCreate={create}
      onClose={onClose}
    >
      <TextField {...field('email')} label={t('email', 'Email')} type="email" required />
      <TextField {...field('name')} label={t('name', 'Name')} />
      <TextField {...field('company')} label={t('company', 'Company')} />
      <TextField {...field('job_title')} label={t('jobTitle', 'Job title')} />
      <PhoneField {...field('phone')} label={t('phone', 'Phone')} />
      <GroupsField {...field('groups')} label={t('groups', 'Groups')} groups={groups} />
    </CreateDialog>
  )
}
