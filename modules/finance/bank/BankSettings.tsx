import { useQuery } from '@tanstack/react-query'
import { X } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { eligibleMailboxesQuery } from '~/shared/mail/departmentMailboxes'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { Button } from '~/shared/ui/Button'
import { FormSection } from '~/shared/ui/FormSection'
import { IconButton } from '~/shared/ui/IconButton'
import { Select } from '~/shared/ui/Select'
import { TextField } from '~/shared/ui/TextField'
import { useExpenseCategories } from './expenses/useExpenseCategories'
import { useFinanceInboxConfig } from './inbox/useFinanceInboxConfig'

/** The parts of the finance settings that belong to inbox and expenses. */
export function BankSettings({ canEdit }: { canEdit: boolean }) {
  return (
    <>
      <InboxAddress canEdit={canEdit} />
      <ExpenseCategories canEdit={canEdit} />
    </>
  )
}

function InboxAddress({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('bank')
  const { data: mailboxes = [], isSuccess } = useQuery(eligibleMailboxesQuery(useWorkspaceId()))
  const { config, isLoading, isSaving, upsertConfig } = useFinanceInboxConfig()
  if (isLoading) return null
  return (
    <FormSection
      title={t('inbox.settings', 'Finance inbox')}
      text={t('inbox.settingsText', 'Bills that come as files to this mailbox go to the inbox automatically')}
    >
      <Select
        label={t('inbox.mailbox', 'Mailbox')}
        help={
          isSuccess && mailboxes.length === 0
            ? t('inbox.noMailbox', 'Your workspace has no shared mailbox yet. Add one under Settings, Mail.')
            : undefined
        }
        disabled={!canEdit || isSaving}
        options={[
          { value: '', label: t('column.none', 'None') },
          ...mailboxes.map(({ id, email_address }) => ({ value: id, label: email_address })),
        ]}
        value={config?.mailbox_id ?? ''}
        onChange={(id) => void upsertConfig({ mailbox_id: id || null }).catch(() => undefined)}
      />
    </FormSection>
  )
}

function ExpenseCategories({ canEdit }: { canEdit: boolean }) {
  const { t } = useTranslation('bank')
  const { categories, createCategory, hideCategory } = useExpenseCategories()
  const [name, setName] = useState('')
  const add = () => {
    if (!name.trim()) return
    void createCategory({ name: name.trim() }).then(
      () => setName(''),
      () => undefined,
    )
  }
  return (
    <FormSection
      columns={1}
      title={t('categories.title', 'Expense categories')}
      text={t('categories.text', 'Expenses that have a category keep it when you remove it here')}
    >
      {categories.length > 0 && (
        <ul className="divide-y rounded-lg border bg-card">
          {categories.map((category) => (
            <li key={category.id} className="flex h-10 items-center gap-3 ps-4 pe-2 text-sm">
              <span className="min-w-0 flex-1 truncate">{category.name}</span>
              {canEdit && (
                <IconButton
                  size="sm"
                  icon={X}
                  label={t('categories.remove', 'Remove {{name}}', { name: category.name })}
                  onClick={() => hideCategory(category.id)}
                />
              )}
            </li>
          ))}
        </ul>
      )}
      {canEdit && (
        <form action={add} className="flex gap-2">
          <TextField
            hideLabel
            label={t('categories.new', 'New category')}
            placeholder={t('categories.new', 'New category')}
            autoComplete="off"
            value={name}
            onChange={setName}
          />
          <Button type="submit" disabled={!name.trim()}>
            {t('categories.add', 'Add')}
          </Button>
        </form>
      )}
    </FormSection>
  )
}
