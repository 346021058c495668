/** Where the tasks about mail are. */
export const tasksAddress = '/intelligence/mail/tasks'
