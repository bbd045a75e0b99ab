import { add, rounded } from './rounding';

const START = 'calc(';

/** Works out every "calc(...)" of a text. What is no arithmetic stays, without the word and its brackets. */
export function withCalculations(text: string): string {
  const [before, ...pieces] = text.split(START);
  return before + pieces.map(calculated).join('');
}

function calculated(piece: string): string {
  const end = closingBracket(piece);
  const result = end < 0 ? undefined : arithmetic(piece.slice(0, end));
  if (result !== undefined) return result + piece.slice(end + 1);
  return piece.includes(')') ? piece.replace(')', '') : START + piece;
}

function closingBracket(piece: string): number {
  for (let place = 0, open = 1; place < piece.length; place++) {
    if (piece[place] === '(') open++;
    else if (piece[place] === ')' && --open === 0) return place;
  }
  return -1;
}

const TOKEN = /(\d+\.?\d*|\.\d+)(e[+-]?\d+)?|\S/gi;

/** Read and never run: the numbers come from rows and addresses, where anybody may have written anything. */
function arithmetic(text: string): number | undefined {
  const tokens = [...(text.match(TOKEN) ?? [])].reverse();
  const take = (signs: string): string | undefined =>
    signs.includes(tokens[tokens.length - 1]) ? tokens.pop() : undefined;

  function sum(): number {
    let value = product();
    for (let sign = take('+-'); sign; sign = take('+-')) value = add(value, sign === '+' ? product() : -product());
    return value;
  }

  function product(): number {
    let value = factor();
    for (let sign = take('*/%'); sign; sign = take('*/%')) {
      if (sign === '*') value *= factor();
      else if (sign === '/') value /= factor();
      else value %= factor();
    }
    return value;
  }

  function factor(): number {
    const token = tokens.pop() ?? '';
    if (/\d/.test(token)) return Number(token);
    if (token === '+') return factor();
    if (token === '-') return -factor();
    if (token !== '(') throw new SyntaxError(text);
    const value = sum();
    if (!take(')')) throw new SyntaxError(text);
    return value;
  }

  try {
    const value = rounded(sum());
    return tokens.length ? undefined : value;
  } catch {
    return undefined;
  }
}
