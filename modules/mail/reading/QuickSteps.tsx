import { Pencil, Plus, Zap } from 'lucide-react'
import { useState } from 'react'
import type { QuickStep } from '~/modules/mail/services/quickSteps'
import { useMailUserPrefs } from '~/modules/mail/services/useMailUserPrefs'
import { nextPart } from '~/packages/core/boot/promptPart'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { DropdownMenu } from '~/shared/ui/DropdownMenu'
import { IconButton } from '~/shared/ui/IconButton'
import type { MailFolder } from '~/modules/mail/services/mailFolders'
import type { MailActions } from './useMailActions'

const QuickStepDialog = nextPart(() => import('./QuickStepDialog').then((file) => file.QuickStepDialog))

type Props = {
  id: string
  folders: MailFolder[]
  actions: MailActions
  onMove: (run: (ids: string[]) => void) => void
  /** Begins an answer with a text. */
  onReply: (text: string) => void
}

/** What the person does with conversations again and again, with one click. */
export function QuickSteps({ id, folders, actions, onMove, onReply }: Props) {
  const { t } = useTranslation('comms')
  const { prefs, save, isLoading } = useMailUserPrefs()
  const [edited, setEdited] = useState<QuickStep>()
  const steps = prefs.quickSteps ?? []
  const run = ({ moveTo, label, isFlagged, reply }: QuickStep) => {
    const named = folders.find((folder) => folder.id === label)
    if (named) actions.label([id], named.name, true)
    if (isFlagged) actions.flag([id], true)
    if (reply) onReply(reply)
    const folder = folders.find((one) => one.id === moveTo)
    if (moveTo === 'archive') onMove(actions.archive)
    else if (moveTo === 'trash') onMove(actions.bin)
    else if (folder) onMove((ids) => actions.toFolder(ids, folder))
  }
  /** A folder that has gone takes the step with it, until the person chooses another one. */
  const isBroken = ({ moveTo, label }: QuickStep) =>
    [moveTo, label].some(
      (one) => one && one !== 'archive' && one !== 'trash' && !folders.some((folder) => folder.id === one),
    )
  return (
    <>
      <DropdownMenu
        trigger={<IconButton icon={Zap} label={t('quickSteps.title', 'Quick steps')} />}
        entries={[
          ...steps.map((step) => ({
            label: step.name,
            icon: Zap,
            text: isBroken(step) ? t('quickSteps.broken', 'Its folder or label is gone') : undefined,
            disabled: isBroken(step),
            onSelect: () => run(step),
          })),
          'line',
          {
            label: t('quickSteps.new', 'New quick step'),
            icon: Plus,
            disabled: isLoading,
            onSelect: () => setEdited({ id: crypto.randomUUID(), name: '', moveTo: 'archive' }),
          },
          steps.length > 0 && {
            label: t('quickSteps.edit', 'Edit quick steps'),
            icon: Pencil,
            entries: steps.map((step) => ({ label: step.name, onSelect: () => setEdited(step) })),
          },
        ]}
      />
      {edited && (
        <QuickStepDialog
          key={edited.id}
          step={edited}
          folders={folders}
          isNew={!steps.some((step) => step.id === edited.id)}
          onClose={() => setEdited(undefined)}
          onSave={(next) => {
            const others = steps.filter((step) => step.id !== edited.id)
            const place = steps.findIndex((step) => step.id === edited.id)
            const all = next ? others.toSpliced(place === -1 ? others.length : place, 0, next) : others
            return save({ quickSteps: all })
          }}
        />
      )}
    </>
  )
}
