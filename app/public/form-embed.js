/* Puts a form into a website: <script src="https://…/form-embed.js" data-form="ask-for-a-quote" async></script> */
;(function () {
  var script = document.currentScript
  if (!script) {
    var known = document.querySelectorAll('script[data-form][src*="form-embed.js"]')
    script = known[known.length - 1]
  }
  if (!script) return
  var slug = script.getAttribute('data-form')
  if (!slug) {
    console.error('[form-embed] Missing data-form attribute on the <script> tag.')
    return
  }
  var origin
  try {
    origin = new URL(script.src, location.href).origin
  } catch (error) {
    console.error('[form-embed] Could not resolve script origin.', error)
    return
  }
  try {
    var link = document.createElement('link')
    link.rel = 'preconnect'
    link.href = origin
    link.crossOrigin = 'anonymous'
    document.head.appendChild(link)
  } catch (_) {
    // The form only comes a little later.
  }

  function place() {
    var id = 'af-' + slug
    if (document.getElementById(id)) return
    var target = Array.prototype.filter.call(document.querySelectorAll('div[data-af-form]'), function (element) {
      return element.getAttribute('data-af-form') === slug
    })[0]
    if (!target) {
      target = document.createElement('div')
      if (script.parentNode) script.parentNode.insertBefore(target, script)
      else document.body.appendChild(target)
    }
    var frame = document.createElement('iframe')
    frame.id = id
    frame.src = origin + '/form/' + encodeURIComponent(slug) + '?embed=1'
    frame.title = 'Contact form'
    frame.loading = 'lazy'
    frame.width = '100%'
    frame.style.cssText = 'border:0;display:block;width:100%'
    target.parentNode.replaceChild(frame, target)
    addEventListener('message', function (event) {
      var data = event.data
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
