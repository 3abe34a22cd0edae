// Gives each web view its native half, as a phone does before the page's first script.
if (window.name && !window.plus) {
  const inert = (members = {}) =>
    new Proxy(() => undefined, {
      apply: () => inert(),
      get: (_, name) =>
        name in members ? members[name] : typeof name === 'symbol' || name === 'then' ? undefined : inert(),
      set: (_, name, value) => Reflect.set(members, name, value),
    })
  const style = { locale: 'zh-CN' }
  const current = inert({ id: window.name, getStyle: () => style, getTitleNView: () => undefined })
  window.plus = inert({
    os: inert({ name: 'Android', version: '14', language: 'zh-CN' }),
    screen: inert({ scale: 3, getCurrentSize: () => ({ resolutionWidth: 390, resolutionHeight: 844 }) }),
    io: inert({
      convertLocalFileSystemURL: (path) => path.replace(/^_www/, location.pathname.replace(/\/[^/]*$/, '')),
    }),
    webview: inert({
      currentWebview: () => current,
      postMessageToUniNView: (data) => window.phoneEvent({ name: 'message', detail: data }),
    }),
  })
}
