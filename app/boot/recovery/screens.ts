import { reloadPastCaches } from '~/packages/core/boot/freshStart'
import { directionOf } from '~/packages/core/languages/directionOf'
import { countPanelReload, mayReportByItself, panelReloads, sendReport } from './bootReport'
import { currentFailure, detailsText, type Failure } from './failure'
import { recoveryText as t, takeTexts } from './texts'

const reloadsByItself = 3
const countdown = 6

/** Text goes in as text, never as markup: what a stored record holds cannot become part of the page. */
function element<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  className: string,
  ...content: (Node | string)[]
) {
  const node = document.createElement(name)
  node.className = className
  node.append(...content)
  return node
}

function button(label: string, isMain: boolean, onClick: () => void) {
  const node = element('button', isMain ? 'boot-button boot-main' : 'boot-button', label)
  node.type = 'button'
  node.onclick = onClick
  return node
}

function icon() {
  const image = element('img', 'boot-icon')
  image.alt = ''
  image.src = '/icons/icon-192.png'
  return image
}

function details({ record }: Failure, label: string, isOpen: boolean) {
  if (!record) return []
  const block = element(
    'details',
    'boot-details',
    element('summary', '', label),
    element('pre', '', detailsText(record)),
  )
  block.open = isOpen
  return [block]
}

function reporting(failure: Failure) {
  const status = element('p', 'boot-status')
  status.role = 'status'
  const send = async (isAutomatic: boolean) => {
    status.textContent = t(isAutomatic ? 'reporting_auto' : 'reporting')
    report.disabled = true
    const isArrived = await sendReport(failure)
    status.textContent = t(isArrived ? 'reported' : 'report_failed')
    report.disabled = false
    report.textContent = t(isArrived ? 'report_sent' : 'report_retry')
  }
  const report = button(t('report'), false, () => void send(false))
  return { status, report, sendByItself: () => void (mayReportByItself(failure) && send(true)) }
}

function reloadForUpdate() {
  countPanelReload()
  reloadPastCaches('_boot')
}

/** The release was replaced while the page loaded: usually over after the next reload. */
function updatingScreen(failure: Failure): HTMLElement {
  if (panelReloads() >= reloadsByItself) {
    const { status, report, sendByItself } = reporting(failure)
    sendByItself()
    return element(
      'main',
      'boot-screen',
      icon(),
      element('h1', '', t('still_title')),
      element('p', '', t('still_body')),
      element('div', 'boot-buttons', button(t('reload'), true, reloadForUpdate), report),
      status,
      ...details(failure, t('error_details'), false),
    )
  }
  const line = element('p', 'boot-status')
  let left = countdown
  const tick = () => {
    line.textContent = t('reloading_in').replace('{{n}}', String(left))
    if (left === 0) {
      clearInterval(timer)
      reloadForUpdate()
    }
    left -= 1
  }
  const timer = setInterval(tick, 1000)
  tick()
  return element(
    'main',
    'boot-screen',
    icon(),
    element('div', 'boot-progress'),
    element('h1', '', t('updating_title')),
    element('p', '', t('updating_body')),
    element('div', 'boot-buttons', button(t('reload_now'), true, reloadForUpdate)),
    line,
  )
}

const names = { deploy: 'updating', offline: 'offline', bug: 'bug', timeout: 'timeout' } as const

function failedScreen(failure: Failure): HTMLElement {
  const { kind } = failure
  const name = names[kind]
  const { status, report, sendByItself } = reporting(failure)
  if (kind === 'bug') sendByItself()
  return element(
    'main',
    'boot-screen',
    icon(),
    element('h1', '', t(`${name}_title`)),
    element('p', '', t(`${name}_body`)),
    element(
      'div',
      'boot-buttons',
      button(t('reload'), true, () => location.reload()),
      ...(kind === 'offline' ? [] : [report]),
    ),
    status,
    ...details(failure, t('error_details'), true),
  )
}

/** Takes the place of an application that did not start. */
export async function paintRecovery(): Promise<void> {
  const language = await takeTexts()
  const root = document.getElementById('root')
  // It may have started meanwhile.
  if (!root || window.__appMounted || !document.getElementById('root-loading')) return
  const failure = currentFailure()
  const screen = failure.kind === 'deploy' ? updatingScreen(failure) : failedScreen(failure)
  screen.lang = language
  screen.dir = directionOf(language)
  root.replaceChildren(screen)
}
