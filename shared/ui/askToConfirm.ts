export type Question = {
  /** Asks and names the thing: "Delete Autumn glazes?" */
  title: string
  /** What will be lost or who is affected. */
  text: string
  /** The verb of the title. */
  action: string
  /** Off for a step that is serious but deletes nothing. */
  danger?: boolean
}

/** `ConfirmDialog` for code outside of a component: true once the person has confirmed, false if they would rather not. */
export async function askToConfirm(question: Question): Promise<boolean> {
  const { drawQuestion } = await import('./drawQuestion')
  return drawQuestion(question)
}
