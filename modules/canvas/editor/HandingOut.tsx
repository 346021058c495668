import { createContext, type ReactNode, useContext, useMemo } from 'react'
import { useDesignGate } from '~/modules/create/services/projects/useDesignGate'
import { useCanvasEditor } from './CanvasEditorContext'

type HandOut = (action: 'download' | 'print', act: () => void) => void

const HandingOutContext = createContext<HandOut>((_, act) => act())

/** Whatever leaves the editor as a file or on paper passes here: the template may forbid it, or want somebody to agree. */
export function HandingOut({ name, children }: { name: string; children: ReactNode }) {
  const { designId, designPermissions: rules, keepPicture } = useCanvasEditor()
  const gate = useDesignGate()
  const handOut = useMemo<HandOut>(
    () => (action, act) => {
      const rule =
        action === 'print'
          ? { gate: rules.canPrint, requiresApproval: rules.printRequiresApproval }
          : { gate: rules.canExport, requiresApproval: rules.exportRequiresApproval }
      if (rule.requiresApproval) void keepPicture()
      gate.attempt(action, { id: designId, name }, rule, act)
    },
    [designId, gate, keepPicture, name, rules],
  )
  return (
    <HandingOutContext value={handOut}>
      {children}
      {gate.dialog}
    </HandingOutContext>
  )
}

/** What is offered at all. Guests can ask nobody for an approval, and whoever only looks finds what is open to them. */
export function useOffered(): { files: boolean; paper: boolean } {
  const { design, designPermissions: rules, isGuest, offersExport } = useCanvasEditor()
  const isOpen = (can: boolean, isAsked: boolean) =>
    offersExport && (isGuest ? can && !isAsked : can || !design.isReadOnly)
  return {
    files: isOpen(rules.canExport, rules.exportRequiresApproval),
    paper: isOpen(rules.canPrint, rules.printRequiresApproval),
  }
}

/** Does something with the design that takes it away, as far as its template lets the person. */
export const useHandOut = (): HandOut => useContext(HandingOutContext)
