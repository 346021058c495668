import type { NoteSize } from '~/modules/canvas/whiteboard/whiteboardElements'

export type Tool =
  | 'select'
  | 'pan'
  | 'text'
  | 'rectangle'
  | 'ellipse'
  | 'polygon'
  | 'star'
  | 'line'
  | 'arrow'
  | 'pen'
  | 'pencil'
  | 'eraser'
  | 'lasso'
  | 'measure'
  | 'comment'
  | 'sticky'
  | 'section'
  | 'frame'
  | 'connector'
  | 'stamp'

/** The id of a panel, or "closed". */
export type PanelTab = string

/** What the person is doing: it is not saved, and a colleague does something else. */
export type EditorState = {
  pageId: string
  /** This browser can't draw the canvas: nobody would see what they change. */
  cannotDraw?: boolean
  /** All pages are shown around the open one. */
  isBoard?: boolean
  selectedIds: string[]
  /** What was changed for the person just now. */
  markedIds?: string[]
  /** A tap adds to what is chosen, as a click with Shift does. */
  isAdding?: boolean
  /** The container that a double click went into; a click chooses among what lies in it. */
  enteredId?: string
  /** The text that is being written. */
  editingId?: string
  /** Behind so many letters the writing begins; without it all of the text is marked. */
  caret?: number
  /** The shape that is edited point by point, and the chosen one of its points. */
  shaping?: { elementId: string; nodeId?: string }
  /** The picture that is moved within its frame. */
  croppingId?: string
  /** The picture whose cut-out is refined with the brush. */
  refiningId?: string
  /** The cell of a table that is being written, or that of a chart until its field has the focus. */
  cell?: { elementId: string; row: number; column: number }
  tool: Tool
  /** Of what is drawn next; unset until the person chooses. */
  strokeWidth?: number
  strokeColor?: string
  /** Something is being inserted by its name. */
  isInserting?: boolean
  /** The design is being given another size, or copies in others. */
  isResizing?: boolean
  /** Of the notes and stamps that are put on a whiteboard next, as the last ones were. */
  note?: { color: string; size: NoteSize }
  stamp?: { emoji: string; size: number }
  /** Of the workspace, the most important first, once they are known. What is new begins in the first one. */
  brandColors?: string[]
  /** While the list of comments is open, with the one that is read. */
  comments?: { selectedId?: string; isAsked?: boolean }
  /** The open panel at the side; unset where nobody has chosen yet. */
  panel?: PanelTab
}
