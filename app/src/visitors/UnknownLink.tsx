import { Link2Off } from 'lucide-react'
import { UnknownAddress } from '~/app/src/UnknownAddress'

export function UnknownLink() {
  return (
    <div className="flex min-h-dvh">
      <UnknownAddress icon={Link2Off} onReturn={() => location.assign('/')} />
    </div>
  )
}
