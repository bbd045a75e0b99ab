import { isOn } from '../../../pure/flag';
import { isUnset, type Unset } from '../../../pure/nothing';
import { hasOwn } from '../../../pure/own';
import { registered } from '../../../pure/registry';
import { ruleName } from '../../../pure/rows/offer';
import { guarded } from '../../../pure/run-all';
import { sameId } from '../../../pure/same-id';
import type { Id } from '../../../types/content';
import type { OfferBasket, Passed, RuleAlternative, RuleList } from '../../../types/orders';
import type { OrderRule } from '../../../types/registries';

/** A rule that an alternative asks for next. */
export interface OpenRule {
  name: string;
  key: string;
  rule: OrderRule;
  /** The alternatives in play that hold it. */
  numbers: Id[];
}

type Alternative = [number: Id, entries: RuleAlternative];

/** Whoever comes back after that may sit elsewhere. */
const LASTING = 3 * 60 * 60 * 1000;

export const ruleOf = (name: string): OrderRule | undefined => registered('$KESTO_REGISTER_ORDER_RULE', name);

/** How far a guest has come through the alternatives of an offer. All rules of one of them must be passed. */
export class Choice {
  /** The names of the rules that have passed themselves. */
  readonly onLoadPassed = new Set<string>();
  private readonly conditionFailed = new Set<string>();
  private readonly passedAt = new Map<string, number>();
  private alternatives: Alternative[];
  /** As the list came: plug-ins may change what they get. */
  private names: string;

  constructor(
    public rules: RuleList,
    readonly total: string,
    readonly articles: OfferBasket,
    public passed: Passed,
    /** The numbers of the alternatives in play; null for all. */
    public selected: Id[] | null,
    private readonly newestRules: () => RuleList,
  ) {
    this.alternatives = alternativesOf(rules);
    this.names = namesIn(this.alternatives);
    const names = new Set(this.alternatives.flatMap(([, entries]) => Object.keys(entries).map(ruleName)));
    for (const name of names) if (!ruleOf(name)) console.warn(`No plug-in brings the order rule "${name}".`);
  }

  /**
   * Goes through the alternatives in play, up to the first that is complete, and has a button built for the rule that
   * each asks for next.
   */
  walk(build: (open: OpenRule) => JQuery): { buttons: JQuery[]; isComplete: boolean } {
    const buttons = new Map<string, JQuery>();
    for (const keys of this.inPlay().map(([, entries]) => Object.keys(entries))) {
      if (keys.every((key) => this.isPassed(key))) {
        guarded(() => this.improve());
        return { buttons: [...buttons.values()], isComplete: true };
      }
      const open = this.nextOf(keys);
      if (!open || buttons.has(open.name)) continue;
      const button = build(open);
      const answer = guarded(() => this.load(open.rule, open.key));
      if (isPass(answer)) {
        this.onLoadPassed.add(open.name);
        this.pass(open.name, answer, open.numbers);
        return this.walk(build);
      }
      buttons.set(open.name, button.toggleClass('displayNone', answer === 'hide' || button.hasClass('displayNone')));
    }
    return { buttons: [...buttons.values()], isComplete: false };
  }

  pass(name: string, data: unknown, numbers: Id[]): void {
    this.passed[name] = dataOf(data);
    this.passedAt.set(name, Date.now());
    this.selected = numbers;
  }

  /** Takes a rule back. In play are then all alternatives that a rule which is still passed belongs to. */
  withdraw(name: string): void {
    delete this.passed[name];
    const counts = ([key, value]: [string, unknown]): boolean =>
      (!!value && hasOwn(this.passed, key)) ||
      ['guest', 'social'].some((family) => key.includes(`${family}_`) && hasOwn(this.passed, family));
    const left = this.alternatives.filter(([, entries]) => Object.entries(entries).some(counts));
    this.selected = left.length ? left.map(([number]) => number) : null;
  }

  /** Returns whether a rule has to be passed again: the dialog may stay open until the next day. What was paid stays so. */
  withdrawOld(): boolean {
    const isOld = (name: string): boolean =>
      Date.now() - (this.passedAt.get(name) ?? Date.now()) > LASTING && !isOn(ruleOf(name)?.buyable);
    const old = Object.keys(this.passed).filter(isOld);
    for (const name of old) this.withdraw(name);
    return old.length > 0;
  }

  /**
   * The business may change its rules meanwhile, and the servers go by the newest. What these hold too stays passed.
   * Returns whether they are others now. Those by which somebody would pay twice don't count, and neither does an empty
   * list: others tell that the offer has closed.
   */
  followRules(): boolean {
    const rules = this.newestRules();
    const alternatives = alternativesOf(rules);
    const names = namesIn(alternatives);
    const paid = Object.keys(this.passed).filter((name) => isOn(ruleOf(name)?.buyable));
    const left = alternatives.filter((alternative) => paid.every((name) => holds(alternative, name)));
    if (names === this.names || !left.length) return false;
    Object.assign(this, { rules, names, alternatives, selected: left.map(([number]) => number) });
    for (const name of Object.keys(this.passed)) if (!this.holding(name).length) delete this.passed[name];
    return true;
  }

  private inPlay(): Choice['alternatives'] {
    const { selected, alternatives } = this;
    return selected?.flatMap((wanted) => alternatives.filter(([number]) => sameId(number, wanted))) ?? alternatives;
  }

  private isPassed(key: string): boolean {
    return hasOwn(this.passed, ruleName(key)) && !this.conditionFailed.has(ruleName(key));
  }

  private nextOf(keys: string[]): OpenRule | undefined {
    for (const key of keys) {
      const name = ruleName(key);
      const rule = ruleOf(name);
      if (!rule || this.isPassed(key) || this.conditionFailed.has(name)) continue;
      if (guarded(() => this.isRefused(rule, key))) this.conditionFailed.add(name);
      else return { name, key, rule, numbers: this.holding(name).filter((number) => this.isSelected(number)) };
    }
    return undefined;
  }

  private isRefused({ condition }: OrderRule, key: string): boolean {
    const answer = condition ? condition(this.rules, this.total, key, this.passed) : true;
    return answer === false || answer === 0 || answer === '';
  }

  private holding(name: string): Id[] {
    return this.alternatives.filter((alternative) => holds(alternative, name)).map(([number]) => number);
  }

  private isSelected(number: Id): boolean {
    return !this.selected || this.selected.some((selected) => sameId(selected, number));
  }

  private load({ onLoad }: OrderRule, key: string): unknown {
    return onLoad ? onLoad(this.rules, this.total, key, this.holding(ruleName(key)), this.articles) : undefined;
  }

  /** One rule has passed itself, and that is enough. An alternative whose rules all do so tells staff more: the table too. */
  private improve(): void {
    const values = Object.values(this.passed);
    if (this.onLoadPassed.size !== 1 || values.length !== 1 || !values[0] || (this.selected ?? []).length < 2) return;
    for (const [number, entries] of this.inPlay()) {
      const keys = Object.keys(entries);
      const passed = keys.length > 1 && this.passByItself(keys);
      if (!passed) continue;
      this.passed = passed;
      this.selected = [number];
      for (const name of Object.keys(passed)) this.onLoadPassed.add(name);
      return;
    }
  }

  private passByItself(keys: string[]): Passed | Unset {
    const passed: Passed = {};
    for (const key of keys) {
      const rule = ruleOf(ruleName(key));
      if (!rule) continue;
      const answer = !this.isRefused(rule, key) && this.load(rule, key);
      if (isPass(answer)) passed[ruleName(key)] = dataOf(answer);
      else if (answer !== 'hide') return false;
    }
    return passed;
  }
}

const alternativesOf = (rules: RuleList): Alternative[] =>
  Object.entries(rules).flatMap(([key, entries]) =>
    entries && Object.keys(entries).length ? [[/^\d+$/.test(key) ? Number(key) : key, entries]] : [],
  );

/** The servers ask for no more. A plug-in may give other values at each call. */
const namesIn = (alternatives: Alternative[]): string =>
  JSON.stringify(alternatives.map(([number, entries]) => [number, Object.keys(entries)]));

const holds = ([, entries]: Alternative, name: string): boolean => Object.keys(entries).map(ruleName).includes(name);

const isPass = (answer: unknown): boolean => answer !== undefined && answer !== false && answer !== 'hide';

const dataOf = (given: unknown): unknown => (isUnset(given) ? true : given);
