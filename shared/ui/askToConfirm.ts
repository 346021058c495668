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

/** A question whose "no" is an answer, too. */
type YesOrNo = Question & { no: string }

/** `ConfirmDialog` for code outside of a component: true once the person has confirmed, false if they would rather not. */
export async function askToConfirm(question: Question): Promise<boolean> {
  const { drawQuestion } = await import('./drawQuestion')
  return (await drawQuestion(question)) === true
}

/** Yes, no, or undefined where somebody closes the question without an answer. */
export async function askYesOrNo(question: YesOrNo): Promise<boolean | undefined> {
  const { drawQuestion } = await import('./drawQuestion')
  return drawQuestion(question)
}
