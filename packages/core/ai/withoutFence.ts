/** A reply without the fence that models like to put around it. */
export const withoutFence = (reply: string): string => reply.replaceAll(/```[a-z]*\n?/gi, '').trim()
