/*
 * Lets HR enter one web address for each job board. The dialog first reads the stored settings and
 * shows the loading or error state; once they are there, a form takes over with those values.
 * Saving goes through useJobBoards and closes the dialog when it succeeds.
 */
import { useQuery } from '@tanstack/react-query'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { jobBoards } from '~/packages/core/people/recruitment'
import { useWorkspaceId } from '~/packages/core/workspace/useWorkspaceId'
import { useForm } from '~/shared/records/useForm'
import { Dialog } from '~/shared/ui/Dialog'
import { QueryView } from '~/shared/ui/QueryView'
import { TextField } from '~/shared/ui/TextField'
import { boardSettingsQuery } from './recruitmentData'
import { useJobBoards } from './useJobBoards'

type Props = { onClose: () => void }

/** The addresses at which job boards take ads. Nothing is written before the known ones are read. */
export function BoardsDialog({ onClose }: Props) {
  const { t } = useTranslation('recruitment')
  const query = useQuery(boardSettingsQuery(useWorkspaceId()))
  // The form is mounted with the known addresses in hand. If it appeared earlier, it would start
  // with empty fields, and saving them could wipe what is stored.
  if (query.data) {
    return <Form known={Object.fromEntries(query.data.map((one) => [one.board, one.webhook_url]))} onClose={onClose} />
  }
  return (
    <Dialog title={t('boards.title', 'Job boards')} onClose={onClose}>
      <QueryView query={query} size="panel">
        {() => null}
      </QueryView>
    </Dialog>
  )
}

/**
 * Has a field for each entry of jobBoards. A board without a stored address starts empty, and a
 * stored board that is not in that list gets no field.
 */
function Form({ known, onClose }: Props & { known: Record<string, string> }) {
  const { t } = useTranslation('recruitment')
  const { save } = useJobBoards()
  // Gives false when there is nothing to complain about, otherwise the message. An empty field is
  // fine, as a board may go without an address; other input needs http or https and a dot further
  // on, with no spaces inside.
  const wrong = (address: string) =>
    address.trim() !== '' && !/^https?:\/\/\S+\.\S+$/.test(address.trim()) && t('boards.noUrl', 'Enter a web address')
  const form = useForm<Record<string, string>>(
    () => Object.fromEntries(jobBoards.map(({ id }) => [id, known[id] ?? ''])),
    (values) => Object.fromEntries(Object.entries(values).map(([id, address]) => [id, wrong(address)])),
  )
  return (
    <Dialog
      title={t('boards.title', 'Job boards')}
      text={t('boards.text', 'Published ads are sent to these addresses. Only HR sees them.')}
      onClose={onClose}
      action={{
        label: t('common:saveChanges', 'Save changes'),
        loading: save.isPending,
        // Nothing is sent while a field is wrong. After a failed save the dialog stays open, so
        // what was typed is not lost.
        onClick: () => form.check() && save.mutate(form.values, { onSuccess: onClose }),
      }}
    >
      <div className="grid gap-4">
        {jobBoards.map(({ id, name }) => (
          <TextField
            key={id}
            {...form.field(id)}
            value={form.values[id] ?? ''}
            type="url"
            label={name}
            placeholder="https://…"
          />
        ))}
      </div>
    </Dialog>
  )
}
