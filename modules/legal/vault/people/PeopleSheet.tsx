import { UserMinus } from 'lucide-react'
import { useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { text, type Text } from '~/packages/core/text'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { Avatar } from '~/shared/ui/Avatar'
import { Button } from '~/shared/ui/Button'
import { IconButton } from '~/shared/ui/IconButton'
import { PersonPicker } from '~/shared/ui/PersonPicker'
import { Select } from '~/shared/ui/Select'
import { Sheet } from '~/shared/ui/Sheet'
import type { VaultCollection } from '~/modules/legal/vault/vaultCollections'
import type { VaultPerson } from '~/modules/legal/vault/vaultData'
import type { VaultLevel } from './peopleChanges'
import { useSharing } from './useSharing'
import { levelOf } from './waiting'

const levels: Record<VaultLevel, Text> = {
  use: text('passwords:people.use', 'Uses and edits'),
  manage: text('passwords:people.manage', 'Also shares'),
}

function LevelSelect(props: { value: VaultLevel; onChange: (level: VaultLevel) => void; disabled?: boolean }) {
  const { t } = useTranslation('passwords')
  const options = (['use', 'manage'] as const).map((value) => ({
    value,
    label: t(levels[value].key, levels[value].english),
  }))
  return <Select label={t('people.level', 'What they may do')} hideLabel options={options} {...props} />
}

type Props = {
  collection: VaultCollection
  /** Those of this collection. */
  people: VaultPerson[]
  haveVault: ReadonlySet<string>
  userId: string
  onClose: () => void
}

/** Who can open a collection. Who manages it lets others in and takes them out. */
export function PeopleSheet({ collection, people, haveVault, userId, onClose }: Props) {
  const { t } = useTranslation('passwords')
  const { id, name, may_manage: mayManage } = collection
  const colleagues = useWorkspacePeople()
  const { share, remove, isBusy } = useSharing()
  const [chosen, setChosen] = useState<string | null>(null)
  const [level, setLevel] = useState<VaultLevel>('use')
  const inside = new Set(people.map((one) => one.user_id))
  const noteOf = (one: VaultPerson) => {
    if (!one.is_here) return t('people.left', 'Has left the workspace')
    if (one.has_key) return undefined
    return haveVault.has(one.user_id)
      ? t('people.waiting', 'Waiting to be let in')
      : t('people.withoutVault', 'Has not opened Passwords yet. Let them in once they have')
  }
  const add = async () => {
    if (chosen && (await share(chosen, [{ id, level }]))) setChosen(null)
  }
  return (
    <Sheet title={t('people.title', 'People in {{name}}', { name })} onClose={onClose}>
      {mayManage && (
        <div className="grid gap-3 border-b px-5 py-4">
          <PersonPicker
            label={t('people.add', 'Add a colleague')}
            people={colleagues.filter((one) => !inside.has(one.id))}
            value={chosen}
            onChange={setChosen}
          />
          {chosen && (
            <div className="flex items-center gap-2">
              <LevelSelect value={level} onChange={setLevel} />
              <Button variant="primary" loading={isBusy} onClick={add}>
                {t('people.share', 'Share')}
              </Button>
            </div>
          )}
        </div>
      )}
      <ul className="divide-y px-5">
        {people.map((one) => {
          const colleague = colleagues.find((other) => other.id === one.user_id)
          const shownName = colleague?.name ?? t('log.somebody', 'Somebody who has left')
          const note = noteOf(one)
          const isSelf = one.user_id === userId
          const canEnter = mayManage && one.is_here && !one.has_key && haveVault.has(one.user_id)
          return (
            <li key={one.user_id} className="flex min-h-14 flex-wrap items-center gap-x-3 gap-y-1 py-2 text-sm">
              <Avatar name={shownName} url={colleague?.url} />
              <span className="min-w-0 flex-1">
                <span className="block truncate font-medium">
                  {isSelf ? t('people.you', '{{name}} (you)', { name: shownName }) : shownName}
                </span>
                {note && <span className="block text-xs text-muted-foreground">{note}</span>}
              </span>
              {canEnter && (
                <Button
                  size="sm"
                  loading={isBusy}
                  onClick={() => share(one.user_id, [{ id, level: levelOf(one.level) }])}
                >
                  {t('people.letIn', 'Let in')}
                </Button>
              )}
              {mayManage && !isSelf && one.is_here && (
                <span className="w-36">
                  <LevelSelect
                    value={levelOf(one.level)}
                    disabled={isBusy}
                    onChange={(next) => void share(one.user_id, [{ id, level: next }])}
                  />
                </span>
              )}
              {mayManage && !isSelf && (
                <IconButton
                  icon={UserMinus}
                  label={t('people.remove', 'Remove {{name}}', { name: shownName })}
                  loading={isBusy}
                  onClick={() => remove(one.user_id, id)}
                />
              )}
            </li>
          )
        })}
      </ul>
    </Sheet>
  )
}
