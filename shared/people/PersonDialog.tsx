import { Dialog } from '~/shared/ui/Dialog'
import { PersonDetails } from './PersonDetails'

type Props = { person: { id: string; name: string }; onClose: () => void }

/** A colleague who was looked up by name. */
export function PersonDialog({ person, onClose }: Props) {
  return (
    <Dialog size="sm" title={person.name} onClose={onClose}>
      <PersonDetails userId={person.id} />
    </Dialog>
  )
}
