export const HEART_LIFE_MS = 1600

const COLOURS = ['#ff4d6a', '#ff7a9e', '#ff8a4c', '#ffc53d', '#f3d5a3', '#5cdbb5', '#5cb8ff', '#c58bff']

const MOSTLY_UP_CHANCE = 0.78
const MOSTLY_UP = { spread: 0.38, nearest: 170, farthest: 340, sideways: 0.45 }
const WIDE = { spread: 0.72, nearest: 120, farthest: 260, sideways: 0.7 }

const between = (least: number, most: number) => least + Math.random() * (most - least)

export function randomLikeHeartMotion() {
  const { spread, nearest, farthest, sideways } = Math.random() < MOSTLY_UP_CHANCE ? MOSTLY_UP : WIDE
  // The mean of two random numbers favours the middle, so most hearts rise nearly straight up.
  const lean = (Math.random() + Math.random()) / 2 - 0.5
  const angle = -Math.PI / 2 + lean * Math.PI * spread
  const distance = between(nearest, farthest)
  return { dx: Math.round(Math.cos(angle) * distance * sideways), dy: Math.round(Math.sin(angle) * distance) }
}

/** The style of one floating heart; `LikeButton`'s animation reads the custom properties. */
export function randomHeartStyle() {
  const { dx, dy } = randomLikeHeartMotion()
  return {
    left: `${between(10, 90)}%`,
    color: COLOURS[Math.floor(between(0, COLOURS.length))],
    animationDelay: `${between(0, 0.12)}s`,
    '--dx': `${dx}px`,
    '--dy': `${dy}px`,
    '--scale': between(0.9, 1.6),
    '--turn-from': `${Math.round(between(-18, 18))}deg`,
    '--turn-to': `${Math.round(between(-26, 26))}deg`,
  }
}
