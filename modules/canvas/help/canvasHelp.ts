import { Gauge } from 'lucide-react'
import type { CanvasEditor } from '~/modules/canvas/editor/CanvasEditorContext'
import { toolsFor } from '~/modules/canvas/editor/toolbar/toolGroups'
import type { useExperienceMode } from '~/modules/canvas/experience/useExperienceMode'
import type { EditorHelp } from '~/shared/editor/help/editorHelp'
import { propertyTools } from './properties'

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
              ? t('mode.toStudio', 'Show all tools (Studio)')
              : t('mode.toQuick', 'Show fewer tools (Quick)'),
            onSelect: toggleExperienceMode,
          },
        ],
  articles: () => import('~/modules/canvas/helpArticles').then((file) => file.helpArticles),
  tools() {
    const looking: [string, string][] = [
      [t('keyboard.selectAll', 'Select all'), '⌘A'],
      [t('keyboard.find', 'Find'), '⌘F'],
      [t('keyboard.zoomIn', 'Zoom in'), '⌘+'],
      [t('keyboard.zoomOut', 'Zoom out'), '⌘-'],
      [t('keyboard.resetZoom', 'Reset zoom (100%)'), '⌘0'],
      [t('keyboard.fitToView', 'Fit to view'), '⇧1'],
      [t('keyboard.deselectClose', 'Deselect / Close'), 'Esc'],
    ]
    const changing: [string, string][] = [
      [t('keyboard.saveDesign', 'Save design'), '⌘S'],
      [t('keyboard.undo', 'Undo'), '⌘Z'],
      [t('keyboard.redo', 'Redo'), '⌘⇧Z'],
      [t('keyboard.cut', 'Cut'), '⌘X'],
      [t('keyboard.copy', 'Copy'), '⌘C'],
      [t('keyboard.paste', 'Paste'), '⌘V'],
      [t('keyboard.duplicate', 'Duplicate'), '⌘D'],
      [t('keyboard.deleteSelected', 'Delete selected'), '⌫'],
      [t('keyboard.nudge', 'Nudge (1px)'), '←↑↓→'],
      [t('keyboard.nudgeLarge', 'Nudge (10px)'), '⇧←↑↓→'],
      [t('keyboard.bringForward', 'Bring forward'), '⌘]'],
      [t('keyboard.sendBackward', 'Send backward'), '⌘['],
      [t('keyboard.bringToFront', 'Bring to front'), ']'],
      [t('keyboard.sendToBack', 'Send to back'), '['],
      [t('keyboard.groupElements', 'Group elements'), '⌘G'],
      [t('keyboard.ungroupElements', 'Ungroup elements'), '⌘⇧G'],
      [t('keyboard.toggleLock', 'Toggle lock'), '⌘⇧L'],
    ]
    const known = [...(editor.isViewerRole ? [] : changing), ...looking]
    return [
      ...toolsFor(editor).map(({ label, shortcut, tool }) => ({
        name: t(label.key, label.english),
        shortcut,
        open: () => editor.design.update({ tool }),
      })),
      ...(editor.isViewerRole || editor.isWhiteboard ? [] : propertyTools(editor, t, isBeginner)),
      ...known.map(([name, shortcut]) => ({ name, shortcut })),
    ]
  },
})
