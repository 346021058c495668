import type { CanvasElement } from '~/shared/drawing/page/element'
import { DesignRulesPanel } from './DesignRulesPanel'
import { ElementRulesPanel } from './ElementRulesPanel'
import { PermissionProfilesToolbar } from './profiles/PermissionProfilesToolbar'

/** What the author of a template leaves to those who use it: of the chosen elements, or of all of it. */
export function RulesPanel({ elements }: { elements: CanvasElement[] }) {
  return (
    <>
      <PermissionProfilesToolbar />
      {elements.length > 0 ? <ElementRulesPanel elements={elements} /> : <DesignRulesPanel />}
    </>
  )
}
