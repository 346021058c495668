/** Mail providers where anybody can have an address. */
const freeProviders = new Set(
  (
    'gmail.com googlemail.com outlook.com hotmail.com live.com msn.com yahoo.com ymail.com icloud.com me.com mac.com ' +
    'aol.com proton.me protonmail.com gmx.com gmx.de gmx.net web.de mail.com mail.ru yandex.com yandex.ru zoho.com ' +
    'fastmail.com tutanota.com hey.com qq.com 163.com 126.com online.no hotmail.co.uk yahoo.co.uk outlook.fr orange.fr'
  ).split(' '),
)

export const isFreeProvider = (domain: string): boolean => freeProviders.has(domain)

export const isDomain = (text: string): boolean =>
  /^([a-z0-9]([a-z0-9-]*[a-z0-9])?\.)+[a-z][a-z0-9-]*[a-z0-9]$/.test(text)
