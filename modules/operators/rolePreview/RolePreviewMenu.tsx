import { useLocation } from 'react-router'
import { promptPart } from '~/packages/core/boot/promptPart'
import { opensArea } from '~/packages/core/rights/opensArea'
import { useOmnarContext } from '~/packages/core/workspace/useOmnarContext'

const PreviewChoice = promptPart(() => import('./PreviewChoice').then((file) => file.PreviewChoice))

/** Stands in the top bar of the console, for those who can see all of it. */
export function RolePreviewMenu() {
  const { pathname } = useLocation()
  const { operatorAreas } = useOmnarContext()
  const isInConsole = pathname === '/super-admin' || pathname.startsWith('/super-admin/')
  return isInConsole && opensArea(operatorAreas, '*') ? <PreviewChoice /> : null
}
