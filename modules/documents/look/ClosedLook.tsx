import type { ReactNode } from 'react'
import { useDocumentEditor } from '~/modules/documents/screen/DocumentEditorContext'
import type { LookAtom } from '~/packages/core/documents/permissionPreset'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { useObservable } from '~/shared/editor/observable'
import { Tooltip } from '~/shared/ui/Tooltip'

/** For each part of the look that the template fixes, the words that say so. */
export function useClosedLooks(): Partial<Record<LookAtom, string>> {
  const { t } = useTranslation('editor')
  const { editor } = useDocumentEditor()
  const fixed = useObservable(editor.storage.heldLook.fixed)
  const words: Record<LookAtom, string> = {
    font: t('look.fontFixed', 'The template keeps the fonts of your brand'),
    size: t('look.sizeFixed', 'The template keeps the text sizes. Choose a style instead'),
    color: t('look.colorFixed', 'The template keeps the colors of your brand'),
  }
  return Object.fromEntries(fixed.map((atom) => [atom, words[atom]]))
}

/** Says why what is within cannot be used. A closed button itself tells nobody anything. */
export function ClosedLook({ why, children }: { why: string | undefined; children: ReactNode }) {
  if (!why) return children
  return (
    <Tooltip text={why}>
      {/* oxlint-disable-next-line jsx-a11y/no-noninteractive-tabindex -- the keyboard has to reach the reason, too */}
      <fieldset aria-label={why} tabIndex={0} className="inline-flex rounded-md">
        {children}
      </fieldset>
    </Tooltip>
  )
}
