import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { Combobox } from '~/shared/ui/Combobox'
import { Dialog } from '~/shared/ui/Dialog'

type Props = {
  /** How many contacts are put there. */
  count: number
  groups: string[]
  onAdd: (group: string) => Promise<unknown>
  onClose: () => void
}

/** Puts the chosen contacts into a group, which may be new. */
export function GroupsDialog({ count, groups, onAdd, onClose }: Props) {
  const { t } = useTranslation('addressBook')
  const [group, setGroup] = useState<string | null>(null)
  const [isBusy, setBusy] = useState(false)
  const add = async () => {
    if (!group) return
    setBusy(true)
    await onAdd(group).then(onClose, () => undefined)
    setBusy(false)
  }
  const names = group && !groups.includes(group) ? [...groups, group] : groups
  return (
    <Dialog
      size="sm"
      title={t('addToGroup', 'Add to group')}
      text={t('groupCount', {
        defaultValue_one: '{{count}} contact',
        defaultValue_other: '{{count}} contacts',
        count,
      })}
      onClose={onClose}
      action={{ label: t('add', 'Add'), disabled: !group, loading: isBusy, onClick: () => void add() }}
    >
      <Combobox
        label={t('group', 'Group')}
        help={t('groupsHelp', 'Type a new name to make a group')}
        options={names.map((name) => ({ value: name, label: name }))}
        value={group}
        onChange={setGroup}
        onCreate={setGroup}
      />
    </Dialog>
  )
}
