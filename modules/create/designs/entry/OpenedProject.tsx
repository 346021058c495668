/*
 * Hands the design id straight on to the design editor.
 */
import { DesignEditor } from '~/modules/create/services/DesignEditor'

export function OpenedProject({ designId }: { designId: string }) {
  return <DesignEditor designId={designId} />
}
