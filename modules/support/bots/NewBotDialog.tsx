import { useState } from 'react'
import { useNavigate } from 'react-router'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { TextField } from '~/shared/ui/TextField'
import { BotFolders } from './BotFolders'
import { botAddress } from './bots'
import { useBotChanges } from './botsData'

/** What a new bot is called, and what it answers from. */
export function NewBotDialog({ onClose }: { onClose: () => void }) {
  const { t } = useTranslation('bots')
  const navigate = useNavigate()
  const { createBot } = useBotChanges()
  const [id] = useState(() => crypto.randomUUID())
  const { values, field, check } = useForm({ name: '', folders: [] as string[] }, ({ name }) => ({
    name: !name.trim() && t('nameless', 'Give it a name'),
  }))
  const create = () =>
    check() &&
    createBot.mutate(
      { id, name: values.name.trim(), folders: values.folders },
      { onSuccess: () => void navigate(botAddress(id)) },
    )
  return (
    <Dialog
      title={t('new', 'New Bot')}
      action={{ label: t('create', 'Create bot'), onClick: create, loading: createBot.isPending }}
      onClose={onClose}
    >
      <div className="grid gap-4">
        <TextField {...field('name')} required label={t('name', 'Name')} help={t('nameHelp', 'Customers see it')} />
        <BotFolders value={values.folders} onChange={field('folders').onChange} />
      </div>
    </Dialog>
  )
}
