/** The list or object that an answer holds, whatever words stand around it; empty without one. */
export const jsonIn = (answer: string, [start, end]: ['{', '}'] | ['[', ']']): string =>
  answer.includes(start) ? answer.slice(answer.indexOf(start), answer.lastIndexOf(end) + 1) : ''
