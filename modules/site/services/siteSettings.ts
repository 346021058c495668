const settings = import.meta.env

/** "Halden Ceramics=https://halden.example/logo.svg, Nordhem Living": names, some with a logo. */
const readNames = (text = '') =>
  text
    .split(',')
    .map((entry) => entry.trim())
    .filter(Boolean)
    .map((entry) => {
      const [name = '', logo] = entry.split(/=(.*)/s)
      return { name: name.trim(), logo: logo?.trim() || undefined }
    })

/** What the website says of whoever runs this copy. */
export const siteSettings = {
  customers: readNames(settings.VITE_SITE_CUSTOMERS),
  partners: readNames(settings.VITE_SITE_PARTNERS),
  /** Without all four the agreement is a draft. */
  company: String(settings.VITE_LEGAL_COMPANY || ''),
  address: String(settings.VITE_LEGAL_ADDRESS || ''),
  law: String(settings.VITE_LEGAL_LAW || ''),
  legalContact: String(settings.VITE_LEGAL_CONTACT || ''),
  /** The workspace and the bot whose chat the website shows. */
  chatWorkspace: String(settings.VITE_SITE_CHAT_WORKSPACE || ''),
  chatBot: String(settings.VITE_SITE_CHAT_BOT || ''),
}
