/** Beginnings of addresses that pages once had; links to them are still about. */
const moved: [before: RegExp, now: string][] = [
  [/^\/(growth|grow)(?=[/?#]|$)/, '/customers'],
  [/^\/customers\/mail(?=[/?#]|$)/, '/intelligence/mail'],
  [/^\/essentials\/chat(?=[/?#]|$)/, '/chat'],
  [/^\/home\/redirect\/?(?=[?#]|$)/, '/home'],
  [/^\/(dashboard|essentials\/open)\/?(?=[?#]|$)/, '/essentials/flow/dashboard'],
  [
    /^\/(files|assets|create\/brand-assets|brand\/dam\/files|brand\/studio\/my-assets)\/?(?=[?#]|$)/,
    '/brand/dam/files/workspace',
  ],
  [/^\/brand\/dam\/?(?=\?(?:.*&)?(?:asset|folder)=)/, '/brand/dam/files/workspace'],
  [/^\/brand\/dam\/files\/workspace\?(?:.*&)?collection=/, '/brand/dam/files/collections?collection='],
  [/^\/settings\/profile\?(?:.*&)?tab=signatures\b.*/, '/settings/signatures'],
  [/^\/audit(?=[?#]|$)/, '/settings/audit'],
  [/^\/sales\?(?:.*&)?invoice=([0-9a-f-]{36}).*/, '/customers/invoices/$1'],
  [/^\/marketing\?(?:.*&)?campaign=([0-9a-f-]{36}).*/, '/marketing/campaigns/$1'],
  [/^\/intelligence\/mail\?(?:.*&)?view=calendar\b.*/, '/intelligence/calendar'],
  [/^\/brand\/studio\/projects\/folder\/([^/?#]+)\/?(?=[?#]|$)/, '/create/projects?folder=$1'],
  [/^\/brand\/studio\/projects\/?(?=[?#]|$)/, '/create/projects'],
  [/^\/brand\/studio(?:\/templates)?\/?(?=[?#]|$)/, '/create/templates'],
  [/^\/brand\/studio\/groups\/?(?=[?#]|$)/, '/settings/groups'],
  [/^\/brand\/studio\/brand-hub(?=\?(?:.*&)?openRequest=true(?:[&#]|$))/, '/brand/requests'],
  [/^\/(brand\/studio\/brand-hub|brand\/dam\/files\/brand)(?=[?#]|$)/, '/brand/hub'],
  [/^\/customers\/marketing\?(?:.*&)?campaign=([0-9a-f-]{36}).*/, '/marketing/campaigns/$1'],
  [/^\/customers\/marketing(?=[/?#]|$)/, '/marketing'],
  // All customer records once stood on one page.
  [/^\/customers(?:\/contacts)?\?(?:.*&)?contact=([0-9a-f-]{36}).*/, '/customers/contacts/$1'],
  [/^\/customers(?:\/contacts)?\?(?:.*&)?company=([0-9a-f-]{36}).*/, '/customers/companies/$1'],
  [/^\/customers(?:\/contacts)?\?(?:.*&)?deal=([0-9a-f-]{36}).*/, '/customers/deals/$1'],
  [/^\/customers(?:\/contacts)?\?(?:.*&)?tab=(contacts|companies|deals)\b.*/, '/customers/$1'],
]

/** Where a page stands today. */
export const currentAddress = (address: string): string =>
  moved.reduce((found, [before, now]) => found.replace(before, now), address)
