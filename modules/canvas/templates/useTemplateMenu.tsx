import { LayoutTemplate, Replace } from 'lucide-react'
import { type ReactNode, Suspense, useState } from 'react'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { lazyPart } from '~/packages/core/boot/lazyPart'
import { hasRules } from '~/shared/drawing/permissions/designPermissions'
import { useObservable } from '~/shared/editor/observable'
import type { MenuEntry } from '~/shared/ui/menuEntries'

const SaveAsTemplateDialog = lazyPart(() => import('./SaveAsTemplateDialog').then((file) => file.SaveAsTemplateDialog))
const ChangeTemplateDialog = lazyPart(() => import('./ChangeTemplateDialog').then((file) => file.ChangeTemplateDialog))

/** What the menu of a design offers about templates, for those who manage it. */
export function useTemplateMenu(editor: CanvasEditor, name: string): { entries: MenuEntry[]; dialog: ReactNode } {
  const { t } = useTranslation('templates')
  const [shown, setShown] = useState<'save' | 'change'>()
  const { projectType, isReadOnly, metadata } = editor.design
  const rules = useObservable(metadata)
  /** Its template says what may be done with it, which one's own would no longer do. */
  const isRuled = hasRules(rules) && (!!rules.source_template_id || projectType === 'restricted_design')
  if (isReadOnly || editor.isGuest) return { entries: [], dialog: null }
  const close = () => setShown(undefined)
  return {
    entries: [
      // The pages of a template have an edge.
      projectType !== 'template' &&
        !editor.isEndless && {
          label: t('change', 'Change template'),
          icon: Replace,
          onSelect: () => setShown('change'),
        },
      projectType !== 'template' &&
        !isRuled && {
          label: t('saveAs', 'Save as template'),
          icon: LayoutTemplate,
          onSelect: () => setShown('save'),
        },
    ],
    dialog: (
      <Suspense>
        {shown === 'save' && <SaveAsTemplateDialog editor={editor} name={name} onClose={close} />}
        {shown === 'change' && <ChangeTemplateDialog editor={editor} onClose={close} />}
      </Suspense>
    ),
  }
}
