/** What the authorization pages store: `agreed` or `declined` in `bindEvent`, `profileNeeded` in `bindEventDomain`. */
export const BindResult = { agreed: '666', declined: '777', profileNeeded: '888' } as const
