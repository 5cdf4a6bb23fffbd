// What jsdom finds styles with, before it takes it.
const selectors = require('jsdom/lib/jsdom/living/helpers/selectors');

const { matchesDontThrow } = selectors;
const ONE_CLASS = /^\.([\w-]+)$/;
const classes = new Map();

/** The class that a selector is for, when it asks for nothing else, as nearly all of react-native-web's do. */
function classOf(selector) {
  if (!classes.has(selector)) classes.set(selector, ONE_CLASS.exec(selector)?.[1]);
  return classes.get(selector);
}

// Whoever looks for a button by its role has the styles of all elements computed, each from a thousand rules. That took
// most of the time of a screen's tests.
selectors.matchesDontThrow = (element, selector) => {
  const name = classOf(selector);
  return name === undefined ? matchesDontThrow(element, selector) : element.classList.contains(name);
};

module.exports = require('jest-environment-jsdom');
