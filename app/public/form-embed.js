/* Puts a form into a website: <script src="https://…/form-embed.js" data-form="ask-for-a-quote" async></script> */
;(function () {
  let script = document.currentScript
  if (!script) {
    const known = document.querySelectorAll('script[data-form][src*="form-embed.js"]')
    script = known[known.length - 1]
  }
  if (!script) return
  const slug = script.getAttribute('data-form')
  if (!slug) {
    console.error('[form-embed] Missing data-form attribute on the <script> tag.')
    return
  }
  let origin
  try {
    origin = new URL(script.src, location.href).origin
  } catch (error) {
    console.error('[form-embed] Could not resolve script origin.', error)
    return
  }
  try {
    const link = document.createElement('link')
    link.rel = 'preconnect'
    link.href = origin
    link.crossOrigin = 'anonymous'
    document.head.appendChild(link)
  } catch {
    // The form only comes a little later.
  }

  function place() {
    const id = 'af-' + slug
    if (document.getElementById(id)) return
    let target = Array.from(document.querySelectorAll('div[data-af-form]')).find(
      (element) => element.getAttribute('data-af-form') === slug,
    )
    if (!target) {
      target = document.createElement('div')
      if (script.parentNode) script.parentNode.insertBefore(target, script)
      else document.body.appendChild(target)
    }
    const frame = document.createElement('iframe')
    frame.id = id
    frame.src = origin + '/form/' + encodeURIComponent(slug) + '?embed=1'
    frame.title = 'Contact form'
    frame.loading = 'lazy'
    frame.width = '100%'
    frame.style.cssText = 'border:0;display:block;width:100%'
    target.parentNode.replaceChild(frame, target)
    addEventListener('message', function (event) {
      const data = event.data
      if (event.origin !== origin || !data || data.type !== 'AF_FORM_RESIZE' || data.slug !== slug) return
      if (typeof data.height === 'number') frame.style.height = data.height + 'px'
    })
  }
  try {
    place()
  } catch (error) {
    console.error('[form-embed] The form could not be shown.', error)
  }
})()
