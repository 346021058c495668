/** Where the address book is. */
export const contactsAddress = '/intelligence/mail/contacts'
