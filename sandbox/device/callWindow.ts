// The doctor's call window has an address in the web build but no page there: without this note it would stay blank.
if (location.hash.startsWith('#/pages/call/')) {
  const note = document.createElement('p')
  note.style.cssText =
    'position: fixed; inset: 0; z-index: 2000; padding: 20vh 24px; background: #fff; text-align: center'
  note.textContent = '模拟通话窗口：医生的通话页面不属于本应用，沙盒不提供通话。'
  document.body.append(note)
}

export {}
