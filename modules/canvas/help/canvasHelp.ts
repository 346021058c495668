/*
 * Gathers what the help panel offers for the open editor: a switch between the two modes, the
 * articles, and a list of tools with their keys. The switch is left out where the mode is
 * restricted or the editor is a whiteboard, and its label names the mode it leads to, not the
 * present one. The tool list is put together from the editor's own tools, the settable properties
 * and fixed tables of shortcuts.
 */
import { Gauge } from 'lucide-react'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { toolsFor } from '~/modules/canvas/editor/toolbar/toolGroups'
import type { useExperienceMode } from '~/modules/canvas/experience/useExperienceMode'
import type { EditorHelp } from '~/shared/editor/help/editorHelp'
import { propertyTools } from './properties'

/**
 * Takes the English text beside the key, so each label here carries its own wording.
 */
type Translate = (key: string, english: string) => string

/** What the help of the design editor knows: its tools with their keys, and what can be set. */
export const canvasHelp = (
  editor: CanvasEditor,
  t: Translate,
  { isBeginner, isRestricted, toggleExperienceMode }: ReturnType<typeof useExperienceMode>,
): EditorHelp => ({
  entries:
    isRestricted || editor.isWhiteboard
      ? []
      : [
          {
            icon: Gauge,
            label: isBeginner
              ? t('editor:mode.toStudio', 'Show all tools (Studio)')
              : t('editor:mode.toQuick', 'Show fewer tools (Quick)'),
            onSelect: toggleExperienceMode,
          },
        ],
  // Imported on demand, so opening the editor does not load the articles.
  articles: () => import('~/modules/canvas/helpArticles').then((file) => file.helpArticles),
  // A method and not a ready list, so role and tools are read from `editor` when the help asks.
  tools() {
    // Shortcuts that leave the design as it is. They are listed for viewers too.
    const looking: [string, string][] = [
      [t('editor:keyboard.selectAll', 'Select all'), '⌘A'],
      [t('editor:keyboard.find', 'Find'), '⌘F'],
      [t('editor:keyboard.zoomIn', 'Zoom in'), '⌘+'],
      [t('editor:keyboard.zoomOut', 'Zoom out'), '⌘-'],
      [t('editor:keyboard.resetZoom', 'Reset zoom (100%)'), '⌘0'],
      [t('editor:keyboard.fitToView', 'Fit to view'), '⇧1'],
      [t('editor:keyboard.deselectClose', 'Deselect / Close'), 'Esc'],
    ]
    // Shortcuts that act on the design or its elements. `known` drops the whole table for a
    // viewer, so a shortcut that edits belongs here and not in `looking`.
    const changing: [string, string][] = [
      [t('editor:keyboard.saveDesign', 'Save design'), '⌘S'],
      [t('editor:keyboard.undo', 'Undo'), '⌘Z'],
      [t('editor:keyboard.redo', 'Redo'), '⌘⇧Z'],
      [t('editor:keyboard.cut', 'Cut'), '⌘X'],
      [t('editor:keyboard.copy', 'Copy'), '⌘C'],
      [t('editor:keyboard.paste', 'Paste'), '⌘V'],
      [t('editor:keyboard.duplicate', 'Duplicate'), '⌘D'],
      [t('editor:keyboard.deleteSelected', 'Delete selected'), '⌫'],
      [t('editor:keyboard.nudge', 'Nudge (1px)'), '←↑↓→'],
      [t('editor:keyboard.nudgeLarge', 'Nudge (10px)'), '⇧←↑↓→'],
      [t('editor:keyboard.bringForward', 'Bring forward'), '⌘]'],
      [t('editor:keyboard.sendBackward', 'Send backward'), '⌘['],
      [t('editor:keyboard.bringToFront', 'Bring to front'), ']'],
      [t('editor:keyboard.sendToBack', 'Send to back'), '['],
      [t('editor:keyboard.groupElements', 'Group elements'), '⌘G'],
      [t('editor:keyboard.ungroupElements', 'Ungroup elements'), '⌘⇧G'],
      [t('editor:keyboard.toggleLock', 'Toggle lock'), '⌘⇧L'],
    ]
    const known = [...(editor.isViewerRole ? [] : changing), ...looking]
    return [
      ...toolsFor(editor).map(({ label, shortcut, tool }) => ({
        name: t(label.key, label.english),
        shortcut,
        // Picks the tool as a click in the toolbar would. Rows from `known` have no `open`, so
        // they only tell the key.
        open: () => editor.design.update({ tool }),
      })),
      ...(editor.isViewerRole || editor.isWhiteboard ? [] : propertyTools(editor, t, isBeginner)),
      ...known.map(([name, shortcut]) => ({ name, shortcut })),
    ]
  },
})
