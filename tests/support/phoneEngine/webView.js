// Gives each web view its native half, as a phone does before the page's first script. The frame's name is the web
// view's id. The page of a `<web-view>` has a name that ends in its host's id; one that gets no `plus` has no name.
if (window.name) {
  // The release's root, from a page at its top or under "static": both "/app/www/view.html" and
  // "/app/www/static/a/b.html" give "/app/www".
  const folder = location.pathname.replace(/\/(static\/.*|[^/]*)$/, '')
  // "webviewId12" gives "12", the host page's id; any other name gives undefined, which marks a
  // page of the app itself.
  const hostId = /^webviewId(\d+)$/.exec(window.name)?.[1]
  // Gives a promise of what the listener outside the browser returns, which is how dialogs and
  // downloads get their answers.
  const tell = (name, detail) => window.phoneEvent({ name, detail })

  /** Has the given members; any other is a function that does nothing, and so on down. */
  const inert = (members = {}) =>
    new Proxy(() => undefined, {
      apply: () => inert(),
      get(_, name) {
        if (name in members) return members[name]
        // Without a `then` the object can be awaited: a `then` that did nothing would leave the
        // await hanging for good. Symbols and `toJSON` stay undefined so that conversion to text
        // does not call an inert function.
        return typeof name === 'symbol' || /^(then|toJSON|__.*)$/.test(name) ? undefined : inert()
      },
      // Stored among the members, so a value that the framework assigns is read back instead of an
      // inert function.
      set: (_, name, value) => Reflect.set(members, name, value),
    })

  // With the release in "/x/build/app", "_www/a.png" becomes "/x/build/app/a.png" and "_doc/a.png"
  // becomes "/x/phone/a.png". Other paths pass unchanged.
  const onPhone = (path) => path.replace(/^_www/, folder).replace(/^_doc/, folder.replace(/build\/[^/]*$/, 'phone'))

  /** The system's wheels, as one dialog. */
  function createPicker(id, { data }) {
    let closed
    // The choice returns as a message addressed by the picker's id, not through a callback.
    const answer = (detail) => window.__plusMessage({ data: { __message: { __page: id, data: detail } } })
    return inert({
      id,
      addEventListener: (_, listener) => (closed = listener),
      close: () => closed(),
      async show() {
        const { range, rangeKey, value } = data
        // A selector's value is an index, but the dialog works with texts. For the range A, B and
        // value 1 it shows "B", and picking "A" answers 0. Of equal texts the first one's index is
        // given. Other modes pass their value through as it is.
        const options = data.mode === 'selector' && range.map((option) => String(rangeKey ? option[rangeKey] : option))
        const buttons = ['取消', '确定']
        const picked = await tell('ask', { title: '选择', buttons, value: options ? options[value] : value, options })
        // Index 0 is '取消'; only '确定', index 1, counts as a choice.
        if (picked.index < 1) return answer({ event: 'cancel' })
        answer({ event: 'change', value: options ? options.indexOf(picked.value) : picked.value })
      },
    })
  }

  async function pickTime(done, cancelled, { time }) {
    // The "HH:MM" at the start of the time's text, such as "09:30".
    const value = time.toTimeString().slice(0, 5)
    const picked = await tell('ask', { title: '选择', buttons: ['取消', '确定'], value })
    if (picked.index < 1) return cancelled()
    const [hours, minutes] = picked.value.split(':')
    // Only the hours and minutes carry meaning; the day is a fixed one.
    done({ date: new Date(2000, 0, 1, hours, minutes) })
  }

  /** A native video lies above the whole page. */
  function createVideo(_, styles) {
    const video = document.createElement('video')
    const pixels = ({ top, left, width, height }) => ({ top, left, width, height })
    function setStyles({ src, controls, autoplay, loop, muted, initialTime, ...place }) {
      // Setting `src` loads the video anew, so it is set only when it differs, lest a mere move
      // restart playback. The attribute is compared because the property would give the resolved
      // address.
      if (src !== undefined && src !== video.getAttribute('src'))
        Object.assign(video, { src, currentTime: initialTime || 0 })
      Object.assign(video, { controls, autoplay, loop, muted })
      // A static video scrolls with the page; any other keeps its place in the window.
      const position = place.position === 'static' ? 'absolute' : 'fixed'
      Object.assign(video.style, pixels(place), { position, zIndex: 2 ** 31 - 1, background: '#444' })
    }
    setStyles(styles)
    return inert({
      element: video,
      setStyles: (changes) => setStyles({ ...styles, ...changes }),
      addEventListener: (event, listener) =>
        video.addEventListener(event, () =>
          listener({ detail: { currentTime: video.currentTime, duration: video.duration } }),
        ),
      play: () => video.play().catch(() => undefined),
      pause: () => video.pause(),
      stop: () => video.pause(),
      seek: (time) => (video.currentTime = time),
      playbackRate: (rate) => (video.playbackRate = rate),
      hide: () => (video.hidden = true),
      show: () => (video.hidden = false),
      close: () => video.remove(),
    })
  }

  /** A file or folder, as a canvas saves its picture. */
  const createEntry = (path) => {
    // Only lengthens the path; nothing reaches the disk until a writer sends its data.
    const openWithin = (name, _, done) => done(createEntry(`${path}/${name}`))
    const writer = {
      seek: () => undefined,
      // `onwrite` is looked up once the write has been answered, so the caller may set it after
      // this call.
      writeAsBinary: (base64) => void tell('write', { path, base64 }).then(() => writer.onwrite()),
    }
    return inert({ getDirectory: openWithin, getFile: openWithin, createWriter: (done) => done(writer) })
  }

  // Nothing is fetched before `start`. The file name reported is the path from the answer, which
  // need not be `target`.
  const createDownload = (url, { filename: target }, done) => ({
    start: () => void tell('download', { url, target }).then(({ path, status }) => done({ filename: path }, status)),
  })

  const createInner = (url, id, { plusrequire }) => {
    const inner = { id, url, host: window.name, hasPlus: plusrequire !== 'none' }
    tell('inner', inner)
    return inert({
      id,
      // The record is kept and sent whole, so the host and `hasPlus` survive a change of address.
      loadURL: (next) => tell('inner', Object.assign(inner, { url: next })),
      // A record without a url stands for a web view that is gone.
      close: () => tell('inner', { id }),
    })
  }

  const style = { locale: 'zh-CN' }
  const current = inert({
    id: window.name,
    parent: () => (hostId ? inert({ id: hostId }) : null),
    opener: () => null,
    getStyle: () => style,
    // Of what gets appended, only a video has a real element; the `element` of other inert objects
    // is an inert function and is passed over.
    append: ({ element }) => element instanceof Element && document.body.append(element),
  })

  window.plus = inert({
    os: inert({ name: 'Android', version: '14', language: 'zh-CN' }),
    screen: inert({ scale: 3, getCurrentSize: () => ({ resolutionWidth: 390, resolutionHeight: 844 }) }),
    io: inert({
      convertLocalFileSystemURL: onPhone,
      resolveLocalFileSystemURL: (path, done) => done(createEntry(path)),
    }),
    downloader: inert({ createDownload }),
    nativeUI: inert({ pickTime }),
    video: inert({ createVideoPlayer: createVideo }),
    webview: inert({
      currentWebview: () => current,
      // An empty url tells a picker from a web view; its settings come in the extras.
      create: (url, id, given, { extras } = {}) => (url ? createInner(url, id, given) : createPicker(id, extras)),
      postMessageToUniNView: (message) => tell('message', message),
    }),
  })

  // On a phone the page of a `<web-view>` is not framed.
  if (hostId) window.parent = window
  // Defined on the object itself, since the browser's own property is a getter that ignores
  // assignment.
  Object.defineProperty(navigator, 'userAgent', { value: `${navigator.userAgent} uni-app Html5Plus/1.0` })
}
