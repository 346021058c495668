export type Command<Context, Result> = {
  name: string
  execute: (context: Context) => Result
  undo: (context: Context) => Result
}

type Listener = (canUndo: boolean, canRedo: boolean) => void

/** The commands that were run, to be taken back and run again. It knows nothing of what they change. */
export class CommandHistory<Context, Result = void> {
  private undoStack: Command<Context, Result>[] = []
  private redoStack: Command<Context, Result>[] = []
  private onHistoryChange: Listener | undefined
  private readonly maxSize: number

  constructor(maxSize = 100) {
    this.maxSize = maxSize
  }

  execute(command: Command<Context, Result>, context: Context): Result {
    const result = command.execute(context)
    this.undoStack.push(command)
    this.redoStack = []
    if (this.undoStack.length > this.maxSize) this.undoStack.shift()
    this.tell()
    return result
  }

  undo(context: Context): Result | undefined {
    const command = this.undoStack.pop()
    if (!command) return undefined
    const result = command.undo(context)
    this.redoStack.push(command)
    this.tell()
    return result
  }

  redo(context: Context): Result | undefined {
    const command = this.redoStack.pop()
    if (!command) return undefined
    const result = command.execute(context)
    this.undoStack.push(command)
    this.tell()
    return result
  }

  canUndo = (): boolean => this.undoStack.length > 0
  canRedo = (): boolean => this.redoStack.length > 0
  getUndoCount = (): number => this.undoStack.length
  getRedoCount = (): number => this.redoStack.length
  /** In the order in which they were run; those that were taken back follow on the others. */
  getCommands = () => ({ done: [...this.undoStack], undone: this.redoStack.toReversed() })
  getUndoName = (): string | undefined => this.undoStack.at(-1)?.name
  getRedoName = (): string | undefined => this.redoStack.at(-1)?.name

  /** What was taken back cannot be done again after something new. */
  forgetUndone(): void {
    if (this.redoStack.length === 0) return
    this.redoStack = []
    this.tell()
  }

  clear(): void {
    this.undoStack = []
    this.redoStack = []
    this.tell()
  }

  setOnChange(listener: Listener | undefined): void {
    this.onHistoryChange = listener
  }

  private tell(): void {
    this.onHistoryChange?.(this.canUndo(), this.canRedo())
  }
}
