import { cleanHtml } from './clean-html';

const player = 'https://www.youtube.com/embed/abc';

it.each([
  'Two <b>strong</b> words<br>and <span style="color: red;">red</span> ones',
  '<p>1 &lt; 2 &amp; 3</p>',
  '<img alt="Pho" src="https://cdn.tovelo.test/a.png">',
  `<iframe src="${player}" allowfullscreen="" allow="autoplay"></iframe>`,
])('keeps %s', (markup) => {
  expect(cleanHtml(markup)).toBe(markup);
});

it('opens links beside the app', () => {
  expect(cleanHtml('<a href="https://example.com">x</a>')).toContain('target="_blank" rel="noopener noreferrer"');
});

it.each([
  ['<script>alert(1)</script>ok'],
  ['<img src=x onerror=alert(1)>'],
  ['<svg onload=alert(1)><script>alert(1)</script></svg>'],
  ['<a href="javascript:alert(1)">x</a>'],
  ['<a href=" &#106;avascript&#58;alert(1)">x</a>'],
  ['<a href="java\tscript:alert(1)">x</a>'],
  ['<a href="data:text/html,<script>alert(1)</script>">x</a>'],
  ['<math><mtext><table><mglyph><style><img src=x onerror=alert(1)></style></mglyph></table></mtext></math>'],
  ['<noscript><p title="</noscript><img src=x onerror=alert(1)>"></noscript>'],
  ['<form action="https://evil.test"><input name="password"></form>'],
  ['<iframe src="https://evil.test/login"></iframe>'],
  ['<iframe src="javascript:alert(1)"></iframe>'],
  ['<iframe srcdoc="<script>alert(1)</script>"></iframe>'],
  [`<iframe src="${player}" srcdoc="<script>alert(1)</script>" onload="alert(1)"></iframe>`],
  ['<iframe src="https://www.youtube.com.evil.test/embed/"></iframe>'],
  ['<object data="https://evil.test/a.swf"></object><embed src="https://evil.test/a.swf">'],
  ['<style>body{display:none}</style><link rel="stylesheet" href="https://evil.test/a.css">'],
  ['<meta http-equiv="refresh" content="0;url=https://evil.test"><base href="https://evil.test/">'],
  ['<div style="position: fixed; inset: 0">Sign in again</div>'],
  ['<button formaction="javascript:alert(1)">x</button>'],
])('disarms %s', (markup) => {
  expect(cleanHtml(markup)).not.toMatch(
    /<(script|style|form|object|embed|link|meta|base)|\son\w+=|script:|srcdoc|evil|position|data:|formaction/i,
  );
});
