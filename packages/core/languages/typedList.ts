/** What stands between the words of a list, on the keyboards of our users: "赤、青", "أحمر، أزرق". */
const between = /[,،、，]/

/** The words of a list that somebody typed with commas, without the empty ones. */
export const typedList = (typed: string): string[] =>
  typed
    .split(between)
    .map((word) => word.trim())
    .filter(Boolean)

/** The same for lists that are pasted from anywhere, such as addresses: also with semicolons, or each on a line. */
export const pastedList = (pasted: string): string[] => pasted.split(/[,;،؛、，；\n\t]/).map((word) => word.trim())
