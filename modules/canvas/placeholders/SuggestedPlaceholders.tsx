/*
 * Lists elements that look like placeholders and ties the accepted ones to fields. Nothing is
 * searched until isLooking is set. The findings then pass through two filters, first those
 * dismissed, which are remembered per design, and then the ticks, which last as long as the panel
 * is mounted. Accepting goes through what remains, creates fields that do not exist yet and hands
 * all bindings to bindElements together.
 */
import { ScanSearch, X } from 'lucide-react'
import { useMemo, useState } from 'react'
import { useCanvasEditor, useCanvasEditorState } from '~/modules/canvas/editor/CanvasEditorContext'
import { useGoTo } from '~/modules/canvas/editor/useGoTo'
import { useTranslation } from '~/packages/core/languages/useTranslation'
import { type BrandPlaceholder, isFreeInput, kindOfField } from '~/shared/brand/placeholders'
import type { PlaceholderKind } from '~/shared/merging/placeholderKind'
import { Button } from '~/shared/ui/Button'
import { Checkbox } from '~/shared/ui/Checkbox'
import { IconButton } from '~/shared/ui/IconButton'
import { usePersistedState } from '~/shared/ui/usePersistedState'
import { type Binding, bindElements, fieldFor } from './bindElement'
import { PlaceholderSectionHeader } from './panelPieces'
import { findSuggestions, type Suggested } from './suggestions'

type Props = {
  placeholders: BrandPlaceholder[]
  /**
   * May answer with nothing, or with a field that has no key; accept stops creating at that point.
   */
  onCreate: (name: string, kind?: PlaceholderKind) => Promise<BrandPlaceholder | undefined>
  /** Whether the person has asked for them. */
  isLooking: boolean
  onLook: () => void
}

/**
 * Kept outside the component so that each render passes the same array as the default.
 */
const none: string[] = []

/** What looks as if it differed from one version to the next. Nothing is tied before the person says so. */
export function SuggestedPlaceholders({ placeholders, onCreate, isLooking, onLook }: Props) {
  const { t } = useTranslation('editor')
  const editor = useCanvasEditor()
  const { pages } = useCanvasEditorState()
  const goTo = useGoTo()
  // The id of the design is part of the key, so a suggestion dismissed in one design can still
  // appear in another.
  const [dismissed, setDismissed] = usePersistedState(`zorvex:projects:no-placeholders:${editor.designId}`, none)
  // Holds only the boxes somebody has touched. A key that is missing counts as ticked, so new
  // suggestions start out accepted.
  const [ticks, setTicks] = useState<Record<string, boolean>>({})
  const all = useMemo(() => {
    // Fields without a variable key are dropped, since an element can only be tied by that key.
    const fields = placeholders.flatMap((field) => {
      const { variable_key: variableKey, name } = field
      return variableKey ? { name, variableKey, kind: kindOfField(field), isProfileField: !isFreeInput(field) } : []
    })
    return isLooking ? findSuggestions(editor, fields) : []
    // They follow from the pages, which the editor holds.
    // oxlint-disable-next-line react-hooks/exhaustive-deps
  }, [isLooking, editor, placeholders, pages])
  // Filtered after the search, so dismissing one does not search the pages again.
  const shown = all.filter(({ key }) => !dismissed.includes(key))
  const isTicked = ({ key }: Suggested) => ticks[key] ?? true
  // Taken from what is shown: a dismissed suggestion is not accepted even though its tick may
  // still be on.
  const chosen = shown.filter(isTicked)

  const accept = async () => {
    // Leads from the name in lower case to the key, so that Name and name are one field. A field
    // without a key is entered as undefined and thus counts as not yet there.
    const known = new Map(placeholders.map((one) => [one.name.toLowerCase(), one.variable_key ?? undefined]))
    const bindings: Binding[] = []
    // One after the other on purpose. If two suggestions are both called Title and no such field
    // exists, the first creates it and enters it in known, and the second finds it there; side by
    // side they would create two.
    for (const { elementId, variableKey, newName, kind, words } of chosen) {
      // The key that came with the suggestion goes first, then a field of the same name; only when
      // both are missing is one created.
      let tag = variableKey ?? known.get(newName.toLowerCase())
      if (!tag) {
        // oxlint-disable-next-line no-await-in-loop -- two of one name are one field
        const made = await onCreate(newName, kind)
        // Ends the loop but not the function: the bindings gathered before this one are still
        // made, the later suggestions are left as they are.
        if (!made?.variable_key) break
        tag = made.variable_key
        known.set(newName.toLowerCase(), tag)
      }
      // Looked up now and not before the wait, because the element may have been removed while
      // fields were being created. Such a one is skipped.
      const element = editor.design.store.find(elementId)
      if (element) bindings.push({ elementId, tag, name: newName, words, field: fieldFor(element, kind) })
    }
    // A single call for all of them, so that one undo takes the whole acceptance back.
    bindElements(editor, bindings)
  }
  return (
    <section className="grid grid-cols-[minmax(0,1fr)] gap-1">
      <PlaceholderSectionHeader
        label={t('placeholdersPanel.suggested', 'Suggested')}
        count={isLooking ? shown.length : undefined}
        action={
          !isLooking && (
            <Button size="xs" variant="ghost" icon={ScanSearch} onClick={onLook}>
              {t('placeholdersPanel.find', 'Find placeholders')}
            </Button>
          )
        }
      />
      {isLooking && shown.length === 0 && (
        <p className="text-sm text-muted-foreground">
          {t('placeholdersPanel.nothingFound', 'Nothing else here looks like a placeholder.')}
        </p>
      )}
      <ul className="divide-y">
        {shown.map((suggestion) => {
          // The key identifies the suggestion for ticks and dismissals, while elementId says where
          // to go on a click.
          const { key, elementId, elementName, newName, reason, pageIndex, words } = suggestion
          return (
            <li key={key} className="flex items-start gap-2 py-2">
              <span className="pt-0.5">
                <Checkbox
                  hideLabel
                  label={newName}
                  value={isTicked(suggestion)}
                  onChange={(next) => setTicks({ ...ticks, [key]: next })}
                />
              </span>
              <button
                type="button"
                onClick={() => goTo({ pageId: pages[pageIndex]?.id ?? '', elementId })}
                className="ring-inset-focus min-w-0 flex-1 rounded-sm text-start text-sm"
              >
                <span className="block truncate font-medium">{newName}</span>
                <span className="block text-xs text-muted-foreground">{reason}</span>
                <span className="block truncate text-xs text-subtle-foreground">
                  {words ? `${elementName} · ${words}` : elementName}
                </span>
              </button>
              <IconButton
                size="sm"
                icon={X}
                label={t('placeholdersPanel.dismiss', 'No placeholder: {{name}}', { name: elementName })}
                onClick={() => setDismissed([...dismissed, key])}
              />
            </li>
          )
        })}
      </ul>
      {shown.length > 0 && (
        <span>
          <Button size="sm" loading={false} disabled={chosen.length === 0} onClick={accept}>
            {t('placeholdersPanel.accept', 'Accept {{count}}', { count: chosen.length })}
          </Button>
        </span>
      )}
    </section>
  )
}
