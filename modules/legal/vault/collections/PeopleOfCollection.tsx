import { Plus } from 'lucide-react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useWorkspacePeople } from '~/shared/people/useWorkspacePeople'
import { AvatarStack } from '~/shared/ui/AvatarStack'
import { IconButton } from '~/shared/ui/IconButton'
import type { VaultPerson } from '~/modules/legal/vault/vaultData'

/** The faces beside the name of a collection, and the way to let others in. */
export function PeopleOfCollection({ people, onOpen }: { people: VaultPerson[]; onOpen: () => void }) {
  const { t } = useTranslation('passwords')
  const colleagues = useWorkspacePeople()
  const inside = new Set(people.map((one) => one.user_id))
  return (
    <span className="flex items-center gap-1.5 max-sm:hidden">
      <AvatarStack people={colleagues.filter((one) => inside.has(one.id))} />
      <IconButton icon={Plus} size="sm" label={t('people.menu', 'People')} onClick={onOpen} />
    </span>
  )
}
