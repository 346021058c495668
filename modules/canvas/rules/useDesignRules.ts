/*
 * Reads and changes two maps in the metadata of the whole design, its permissions and its export
 * settings. What is shown follows the observed metadata, while both writers fetch the current
 * metadata at the moment of the call, merge a patch over one map and hand the complete metadata to
 * `changeRules`, so the other fields go along unchanged.
 */
import { useCanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { useObservable } from '~/shared/editor/observable'
import type { PermissionMap } from '~/shared/drawing/permissions/atomicPermission'
import type { ExportSettings } from '~/shared/drawing/permissions/exportSettings'
import { rulesLabel } from './useElementRules'

const withoutEmpty = (fields: object) =>
  Object.fromEntries(Object.entries(fields).filter(([, value]) => value !== undefined))

/** The rules for the design as a whole, as the author of its template writes them. */
export function useDesignRules() {
  const { design } = useCanvasEditor()
  const { template_permission = {}, template_export_settings = {} } = useObservable(design.metadata)
  return {
    rules: template_permission,
    exporting: template_export_settings as ExportSettings,
    /** What is undefined is no rule any more. */
    write(patch: PermissionMap): void {
      const now = design.metadata.get()
      // A patch `{ a: undefined }` over `{ a: 'allow', b: 'deny' }` leaves `{ b: 'deny' }`.
      const next = withoutEmpty({ ...now.template_permission, ...patch })
      design.changeRules(rulesLabel, { ...now, template_permission: next })
    },
    writeExporting(patch: ExportSettings): void {
      const now = design.metadata.get()
      const next = withoutEmpty({ ...now.template_export_settings, ...patch })
      design.changeRules(rulesLabel, { ...now, template_export_settings: next })
    },
  }
}
