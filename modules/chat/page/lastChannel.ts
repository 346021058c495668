/** Under which name this browser keeps the conversation that was open last. */
export const lastChannelKey = 'zorvex:chat-last'
