import { CountBadge } from '~/shared/ui/CountBadge'
import { useFolders } from './useFolders'

export const DocumentCount = () => <CountBadge count={useFolders().total} />
