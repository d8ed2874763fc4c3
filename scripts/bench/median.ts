export const median = (numbers: number[]) => Math.round([...numbers].sort((a, b) => a - b)[numbers.length >> 1]!)
