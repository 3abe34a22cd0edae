/** What the authorization pages leave in storage: the first two under `bindEvent`, the last under `bindEventDomain`. */
export const BindResult = { agreed: '666', declined: '777', profileNeeded: '888' } as const
